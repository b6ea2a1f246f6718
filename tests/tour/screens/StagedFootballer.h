#pragma once
#include "game/models/SimpleFootballerModelController.h"

// Displays a footballer who plays a sequence of animations: looping animations twice, all others once. The
// footballers in a scene start simultaneously, as soon as all of them are loaded.
class StagedFootballer : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    engine::Routine Start();

    int Card = 10101, Kit = 1, Boots = 7020;
    game::BodyType Body = game::BodyType::FPShort;
    std::vector<std::string> Motions;
    float Time = 0;  // number of seconds to skip at the start of the animation sequence
    float Alpha = 1;
    bool IsMirrored = false, IsStill = false;
    engine::Ptr<engine::Animator> animator;
    std::size_t next = 1;

    BOOST_DESCRIBE_CLASS(StagedFootballer, (engine::Component), (), (),
                         (Card, Kit, Boots, Body, Motions, Time, Alpha, IsMirrored, IsStill))
};
