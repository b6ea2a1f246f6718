#include "sample/DeviceSettings.h"

#include <gtest/gtest.h>

namespace sample {

TEST(DeviceSettings, UsesTheSystemLanguageIfAvailable) {
    const std::pair<const char*, int> cases[] = {
        {"zh-TW", 4}, {"zh-HK", 1}, {"zh-CN", 5}, {"zh", 5},    {"ja-JP", 2}, {"de-AT", 6},
        {"es", 9},    {"en-GB", 3}, {"pt-BR", 3}, {"ko-KR", 3}, {"", 3},
    };
    for (const auto& [code, language] : cases) EXPECT_EQ(LanguageFor(code), language) << code;
}

}  // namespace sample
