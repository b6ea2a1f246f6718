/*
 * Checks that the language dialog shows just the buttons of the languages in m_language, and that
 * it selects another language if the saved one isn't among them.
 */
#include "engine/ui/Toggle.h"
#include "game/settings/options/LanguageSwitchingDialog.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;

namespace {

using LanguageDialogTest = TouchFixture;

TEST_F(LanguageDialogTest, OffersOnlyTheLanguagesOfTheServer) {
    constexpr int french = 7;
    SetTable("m_language", "[{Id: 3}, {Id: 6}]");
    SaveDataUtility::Set(SaveDataUtility::Language, french);

    constexpr bool isOnlyOK = false;
    const auto dialog = LanguageSwitchingDialog::GenerateForLanguageSwitching(isOnlyOK)->Object();

    std::string offered;
    // Hidden buttons are looked up too, so a language that is wrongly offered appears as an extra
    // digit.
    for (char language = '1'; language <= '9'; ++language)
        if (dialog->Find(std::string("Language") + language)->ActiveInHierarchy()) offered += language;
    EXPECT_EQ(offered, "36");
    EXPECT_TRUE(dialog->Find("Language3")->Get<engine::Toggle>()->IsOn) << "English replaces French";
}

}  // namespace
