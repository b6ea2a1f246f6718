#pragma once
#include <boost/describe/enum.hpp>

#include "engine/text/Font.h"
#include "game/core/Singleton.h"

namespace game {

// Selects fonts by purpose and by the script of the current language (Latin or other). A change of language
// only affects text components that are set up afterwards.
class FontManager : public Singleton<FontManager> {
public:
    enum class FontType { OpenSansCondLight, OpenSansCondBold, NotoSansCJK, Max };
    enum class LanguageType { Western, NonWestern, Max };
    enum class FontPurpose { General = 1000, Title = 2000, Numbers = 3000, Image = 4000, CARE_LOVE = 10000 };
    BOOST_DESCRIBE_NESTED_ENUM(FontPurpose, General, Title, Numbers, Image, CARE_LOVE)

    std::vector<engine::FontRef> Fonts;  // indexed by FontType

    static LanguageType GetLanguageType();
    static FontType GetFontType(FontPurpose fontPurpose);
    engine::FontRef GetFont(FontPurpose fontPurpose) const;
    // Returns the given font size, reduced for titles in Noto Sans.
    static int GetFontSize(FontPurpose fontPurpose, int fontSize);
    // Returns the minimum font size for text that shrinks to fit its box.
    static int GetFontSizeMin(FontPurpose fontPurpose);

    BOOST_DESCRIBE_CLASS(FontManager, (Singleton<FontManager>), (Fonts), (), ())
};

}  // namespace game
