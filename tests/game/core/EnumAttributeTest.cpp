/*
 * Uses a sample enum to check the lookup of attributes attached to enum members and the conversion
 * between members, names and numbers. BOOST_DESCRIBE_ENUM supplies the names, and
 * GetAttachedValues supplies the attributes. Failed lookups are checked too, including the exact
 * messages.
 */
#include "game/core/EnumAttribute.h"

#include <gtest/gtest.h>

namespace sampleenums {

using namespace game;

// No member has the value 0, so the 0 returned for an unknown name differs from every member.
enum class Depth { Background = -1, Header = 5, Plain = 6, LimitValue = 7 };
BOOST_DESCRIBE_ENUM(Depth, Background, Header, Plain, LimitValue)

constexpr AttachedValues<Depth> depthValues[] = {
    {Depth::Background, NameAttribute("Background"), NumberAttribute(-1000)},
    {Depth::Header, NameAttribute("Header"), HostNameAttribute(GameRegion::en, "en.example"),
     HostNameAttribute(GameRegion::ja, "ja.example")},
};
// Being in the namespace of Depth, this overload can be found through the type of its argument.
// The value itself isn't used.
constexpr std::span<const AttachedValues<Depth>> GetAttachedValues(Depth) { return depthValues; }

TEST(EnumAttribute, ReturnsTheAttributeOfTheRequestedType) {
    EXPECT_EQ(GetNumber(Depth::Background), -1000);
    EXPECT_EQ(GetName(Depth::Background), "Background");

    try {
        GetNumber(Depth::Header);
        // Without this, the test would pass if no exception were thrown.
        FAIL();
    } catch (const std::exception& error) {
        EXPECT_STREQ(
            error.what(),
            "attribute is not defined. attribute=[NumberAttribute] enumType=[Depth] enumValue=[Header]");
    }

    // With true as the second argument, a missing attribute gives 0 instead of an exception.
    EXPECT_EQ(IntValueAttributeBase::Get<NumberAttribute>(Depth::Header, true), 0);
    EXPECT_THROW(GetFlag(GameRegion::ja), std::runtime_error);  // GameRegion has no attributes
}

TEST(EnumAttribute, SearchDoesntFallBackToAnotherRegion) {
    const auto host = [](Depth depth, GameRegion region) {
        return RegionValueAttributeBase::Search<HostNameAttribute>(depth, region);
    };
    EXPECT_STREQ(host(Depth::Header, GameRegion::ja)->Value, "ja.example");
    EXPECT_STREQ(host(Depth::Header, GameRegion::en)->Value, "en.example");

    DebugLogCapture log;
    EXPECT_EQ(host(Depth::Header, GameRegion::Non), nullptr);
    EXPECT_EQ(
        log.Text(),
        "リージョンに一致した定義がありません. type=game::HostNameAttribute enum=[sampleenums::Depth.Header] "
        "region=[Non]\n");
}

TEST(EnumNames, FindsMembersByNameAndValue) {
    EXPECT_EQ(EnumName(Depth::Header), "Header");
    EXPECT_EQ(EnumName(static_cast<Depth>(99)), "99");

    // LimitValue is 7 and is reduced to the maximum Plain, 6, while Header, 5, stays as it is.
    EXPECT_EQ(Utility::EnumClamp(Depth::LimitValue, Depth::Plain), Depth::Plain);
    EXPECT_EQ(Utility::EnumClamp(Depth::Header, Depth::Plain), Depth::Header);

    EXPECT_EQ(Utility::GetEnumValue<Depth>("Plain"), Depth::Plain);
    DebugLogCapture log;
    // Names are case-sensitive, so "plain" isn't found.
    EXPECT_EQ(Utility::GetEnumValue<Depth>("plain"), static_cast<Depth>(0));
    EXPECT_TRUE(log.Contains("not found value name=[plain]"));
}

}  // namespace sampleenums
