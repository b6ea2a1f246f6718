/*
 * Checks the table of sounds against the names and numbers of the enums. Paths are derived from
 * the flag, the group and the name of a sound, so an entry in the wrong place is noticed.
 */
#include "game/core/SoundResource.h"

#include <gtest/gtest.h>

#include "game/core/UISoundType.h"

using namespace game;

namespace {

TEST(SoundResource, EverySoundHasAPath) {
    constexpr int soundCount = 71;
    // Stops the test on a wrong size, because the loop uses each ID as an index into the table.
    ASSERT_EQ(SoundResource::AllSounds().size(), static_cast<std::size_t>(soundCount));
    for (int id = 0; id < soundCount; ++id) {
        const auto& data = SoundResource::AllSounds()[id];
        const std::string folder =
            (data.isAssetBundle ? "/AssetBundle_" : "/Local_") + EnumName(data.groupId) + "/";
        // For OXU_jingle_01 in the group Result the ending is /AssetBundle_Result/OXU_jingle_01.
        EXPECT_TRUE(data.path.ends_with(folder + EnumName(static_cast<SoundResourceID>(id))))
            << id << ": " << data.path;
    }

    EXPECT_EQ(SoundResource::Find(SoundResourceID::OXU_jingle_01)->path,
              "Sound/SoundDatas/Jingle/AssetBundle_Result/OXU_jingle_01");

    EXPECT_EQ(SoundResource::Find(SoundResourceID::None), nullptr);
    EXPECT_EQ(SoundResource::Find(SoundResourceID::Max), nullptr);
}

TEST(SoundResource, SoundIDsHaveFixedValues) {
    // Values spread over the enum reveal an entry that was inserted or removed before them.
    EXPECT_EQ(static_cast<int>(SoundResourceID::OK_3c2), 24);
    EXPECT_EQ(static_cast<int>(SoundResourceID::OXU_inGameSE_19), 48);
    EXPECT_EQ(static_cast<int>(SoundResourceID::OXU_SysSE_17), 58);
    EXPECT_EQ(static_cast<int>(SoundResourceID::OXU_SysSE_35), 70);

    EXPECT_EQ(GetIntValue(UISoundType::MatchSkip), 47);
    EXPECT_THROW(GetIntValue(UISoundType::Non), std::runtime_error);
}

}  // namespace
