/*
 * Sorts names with an ICU collator that the constructor creates once and each comparison reuses,
 * or by plain string order if creation failed.
 */
#include "engine/text/NameCollator.h"

#include <unicode/coll.h>

namespace engine {

struct NameCollator::Collator {
    std::unique_ptr<icu::Collator> icu;
};

NameCollator::NameCollator(const std::string& languageCode) {
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::Collator> created(
        icu::Collator::createInstance(icu::Locale(languageCode.c_str()), error));
    if (U_SUCCESS(error)) collator = std::make_unique<Collator>(std::move(created));
}
// Must stay in this file, because the unique_ptr can only delete a Collator where that type is
// complete.
NameCollator::~NameCollator() = default;

bool NameCollator::IsBefore(const std::string& a, const std::string& b) const {
    if (!collator) return a < b;
    UErrorCode error = U_ZERO_ERROR;
    return collator->icu->compareUTF8(a, b, error) == UCOL_LESS;
}

}  // namespace engine
