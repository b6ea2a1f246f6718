#pragma once
#include <string>

#include "sample/server/PageText.h"

namespace sample {

// The languages as m_language numbers them; English for a number that it lacks.
const PageLanguage& LanguageOf(int languageId);
std::string TextIn(int languageId, const std::string& key);

}  // namespace sample
