/*
 * Fills one side of the duel panel and plays the clips that its controller names. Initialze first
 * restores the full layout, since the same view serves one duel after another, and then hides the
 * ability again if only the name is wanted. It doesn't activate the panel; Play does.
 */
#include "game/match/hud/MatchParameterView.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

// Vertical position of the footballer's name relative to the centre of the panel, with and without an ability
// below the name.
constexpr float nameHeight = 26, nameHeightAlone = -6;

ColorType LabelColorOf(FootballerAbilityType ability) {
    using enum FootballerAbilityType;
    switch (ability) {
        case Gk:
        case Blk:
            return ColorType::Parameter_Label_GK;
        case Pas:
        case Dri:
        case Sho:
            return ColorType::Parameter_Label_Attack;
        // Covers Tkl and Cut, and also None, whose label text is empty.
        default:
            return ColorType::Parameter_Label_Defense;
    }
}

}  // namespace

void MatchParameterView::Initialze(const MatchFootballerInfo& footballer, Ability ability, bool hasRays,
                                   bool isNameOnly) {
    Footballer->Show(footballer);

    TextChange->IsChange = false;
    // For an ability of 80 raised to 95, the text starts at 80 and 95 is kept here until the clip
    // swaps it in.
    TextChange->ChangeString = std::to_string(ability.buffValue);
    ParameterValueText->SetText(std::to_string(ability.value));
    const bool hasAbility = ability.type != FootballerAbilityType::None;
    ParameterNameText->SetText(hasAbility ? TextManager::Instance().GetString(GetLabel(ability.type)) : "");
    TextSetter::SetColor(ParameterNameText, LabelColorOf(ability.type));

    EffectObject->SetActive(hasRays && !isNameOnly);
    // Undoes a ParmeterOff from an earlier duel, as does the name position below. The isNameOnly
    // check must therefore come last.
    ParameterBaseObject->SetActive(true);
    NameObject->transform.SetAnchoredPosition({NameObject->transform.AnchoredPosition().x, nameHeight});
    if (isNameOnly) ParmeterOff();
}

void MatchParameterView::ParmeterOff() {
    ParameterBaseObject->SetActive(false);
    NameObject->transform.SetAnchoredPosition({NameObject->transform.AnchoredPosition().x, nameHeightAlone});
}

void MatchParameterView::Play(const std::string& name) {
    Object()->SetActive(true);
    PrameterAnimation->Play(name);
}

REGISTER_COMPONENT(MatchParameterView)

}  // namespace game
