#pragma once
#include <string>

#include "sample/server/PageText.h"

namespace sample {

// `languageId` is an id in m_language. Unknown ids fall back to English.
const PageLanguage& LanguageOf(int languageId);
std::string Translate(int languageId, const std::string& key);

}  // namespace sample
