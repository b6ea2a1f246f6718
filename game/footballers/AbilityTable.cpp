/*
 * Fills a table of ability rows for a goalkeeper or a field player. SetIsKeeper picks the
 * abilities, names their rows and hides the rest; ForEach then walks the same list to fill in
 * values. SetIsKeeper must come first, because until then the list is empty and ForEach visits
 * nothing.
 */
#include "game/footballers/AbilityTable.h"

#include <boost/algorithm/string/case_conv.hpp>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {

void ShowAbilityName(const engine::Ptr<engine::Text>& text, FootballerAbilityType ability) {
    const std::string key = "FOOTBALLER_ABILITY_" + boost::to_upper_copy(std::string(EnumName(ability)));
    text->SetText(TextManager::Instance().GetString(key));
    // The ability's number is used directly as a ColorType, so the two numberings must stay in
    // step.
    TextSetter::SetColor(text, static_cast<ColorType>(GetNumber(ability)));
}

void AbilityRow::SetAbility(FootballerAbilityType ability) { ShowAbilityName(NameText, ability); }

void AbilityRow::SetText(const std::string& value) {
    ValueText->SetText(value);
    // AfterText is optional, but a row that has it must also have Arrow.
    if (!AfterText) return;
    AfterText->SetText("");
    Arrow->SetEnabled(false);
}

void AbilityRow::SetText(int before, int after) {
    static const engine::Color unchangedArrow{0x6C / 255.0f, 0x2E / 255.0f, 0x90 / 255.0f};
    const bool hasRisen = after > before;
    ValueText->SetText(std::to_string(before));
    AfterText->SetText(std::to_string(after));
    // Only a rise is highlighted: 50 to 53 gets the title colour, 53 to 53 or 50 the normal text
    // colour.
    TextSetter::SetColor(AfterText, hasRisen ? ColorType::Common_Title : ColorType::Common_Text);
    Arrow->SetEnabled(true);
    Arrow->SetColor(hasRisen ? ColorTypeExtensions::GetColor(ColorType::Common_Title) : unchangedArrow);
}

const std::vector<FootballerAbilityType>& AbilityTable::AbilitiesOf(bool isKeeper) {
    using enum FootballerAbilityType;
    static const std::vector<Ability> fieldPlayerRows{Pas, Dri, Sho, Vsn, Cut, Tkl, Blk, Men};
    static const std::vector<Ability> goalkeeperRows{Sav, Rsh, Set, Jdg, Rea};
    return isKeeper ? goalkeeperRows : fieldPlayerRows;
}

void AbilityTable::SetIsKeeper(bool isKeeper) {
    abilities = AbilitiesOf(isKeeper);
    // Eight rows are needed: goalkeepers use the first five and hide the others. With fewer,
    // ForEach would index past the end of Rows for field players.
    for (std::size_t i = 0; i < Rows.size(); ++i) {
        const bool isUsed = i < abilities.size();
        Rows[i]->Object()->SetActive(isUsed);
        if (isUsed) Rows[i]->SetAbility(abilities[i]);
    }
}

void AbilityTable::HideValues() const {
    ForEach([](Ability, AbilityRow& row) { row.SetText("???"); });
}

REGISTER_COMPONENT(AbilityRow)
REGISTER_COMPONENT(AbilityTable)

}  // namespace game
