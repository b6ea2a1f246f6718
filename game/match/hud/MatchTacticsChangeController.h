#pragma once
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/Image.h"

namespace game {

// Announces that a club has changed its tactics. Shows the icons of the old and the new tactics.
class MatchTacticsChangeView : public engine::Component {
public:
    void ChangeTacticsPlay(engine::SpriteRef fromImage, engine::SpriteRef toImage,
                           const std::string& animationName);
    void AnimationPlay(const std::string& animationName) { TacticsChangeAnimation->Play(animationName); }

    engine::Ptr<engine::Image> Emblem;

private:
    engine::Ptr<engine::Image> FromTacticsImage, ToTacticsImage;
    engine::Ptr<engine::ClipPlayer> TacticsChangeAnimation;

    BOOST_DESCRIBE_CLASS(MatchTacticsChangeView, (engine::Component), (Emblem), (),
                         (FromTacticsImage, ToTacticsImage, TacticsChangeAnimation))
};

// Shows the tactics changes of both clubs. The player's club is on the left.
class MatchTacticsChangeController : public engine::Component {
public:
    static constexpr float EraseAnimationWaitTime = 1;

    engine::Ptr<MatchTacticsChangeView> HomeView, AwayView;
    // Announces a change of tactics. `isHome` selects the left side.
    void OnTacticsChangePlay(int fromTacticsId, int toTacticsId, bool isHome);
    engine::Routine OnTacticsErasePlay();  // closes the panels after a delay

    bool IsHomeAnimationPlay = false, IsAwayAnimationPlay = false;  // the panel on this side is open
    bool IsPlaying() const { return IsHomeAnimationPlay || IsAwayAnimationPlay; }

    void OnCreated() override;

private:
    std::vector<engine::SpriteRef> ChangePatternImage;  // icons of the tactics, indexed by tactics ID - 1

    BOOST_DESCRIBE_CLASS(MatchTacticsChangeController, (engine::Component), (HomeView, AwayView), (),
                         (ChangePatternImage))
};

}  // namespace game
