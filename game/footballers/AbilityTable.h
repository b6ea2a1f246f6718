#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/masterdata/footballer/FootballerAbilityType.h"

namespace game {

// A row with the name and value of an ability. Can also display the values before and after a change.
class AbilityRow : public engine::Component {
public:
    void SetAbility(FootballerAbilityType ability);
    void SetText(const std::string& value);
    void SetText(int before, int after);

private:
    engine::Ptr<engine::Text> NameText, ValueText, AfterText;
    engine::Ptr<engine::Image> Arrow;

    BOOST_DESCRIBE_CLASS(AbilityRow, (engine::Component), (), (), (NameText, ValueText, AfterText, Arrow))
};

// A footballer's abilities in two columns: five abilities for goalkeepers, eight for field players.
class AbilityTable : public engine::Component {
public:
    using Ability = FootballerAbilityType;

    static const std::vector<Ability>& AbilitiesOf(bool isKeeper);  // in display order

    void SetIsKeeper(bool isKeeper);
    // Calls `fill(ability, row)` for each visible row.
    template <class Fill>
    void ForEach(const Fill& fill) const {
        for (std::size_t i = 0; i < abilities.size(); ++i) fill(abilities[i], *Rows[i]);
    }
    void HideValues() const;  // displays "???" instead

private:
    std::vector<engine::Ptr<AbilityRow>> Rows;
    std::vector<Ability> abilities;

    BOOST_DESCRIBE_CLASS(AbilityTable, (engine::Component), (), (), (Rows))
};

// Displays the localized name of an ability, in the colour of this ability.
void ShowAbilityName(const engine::Ptr<engine::Text>& text, FootballerAbilityType ability);

}  // namespace game
