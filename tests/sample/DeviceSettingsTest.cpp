/*
 * Checks which language ID the game picks for a language code reported by the system.
 */
#include "sample/DeviceSettings.h"

#include <gtest/gtest.h>

namespace sample {

TEST(DeviceSettings, UsesTheSystemLanguageIfAvailable) {
    // IDs in m_language.
    constexpr int hongKong = 1, japanese = 2, english = 3, taiwan = 4, simplified = 5, german = 6,
                  spanish = 9;
    constexpr std::pair<const char*, int> cases[] = {
        {"zh-TW", taiwan},
        {"zh-HK", hongKong},
        {"zh-CN", simplified},
        {"zh", simplified},
        {"ja-JP", japanese},
        {"de-AT", german},
        {"es", spanish},
        {"en-GB", english},
        // Languages that the game doesn't support.
        {"pt-BR", english},
        {"ko-KR", english},
        {"", english},
    };
    // For Chinese the region decides, and a bare zh counts as simplified. For the other languages
    // here the region is ignored, so de-AT gives German.
    for (const auto& [code, language] : cases) EXPECT_EQ(LanguageFor(code), language) << code;
}

}  // namespace sample
