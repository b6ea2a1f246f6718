#pragma once
#include "game/models/SimpleFootballerModelController.h"

// A footballer who does one thing after the other, each loop twice and all else to its end, from a moment on.
// All of a scene begin together.
class StagedFootballer : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    engine::Routine Start();

    int Card = 10101, Kit = 1, Boots = 7020;
    game::BodyType Body = game::BodyType::FPShort;
    std::vector<std::string> Motions;
    float Time = 0;  // that has passed when he is first seen
    float Alpha = 1;
    bool IsMirrored = false, IsStill = false;
    engine::Ptr<engine::Animator> animator;
    std::size_t next = 1;

    BOOST_DESCRIBE_CLASS(StagedFootballer, (engine::Component), (), (),
                         (Card, Kit, Boots, Body, Motions, Time, Alpha, IsMirrored, IsStill))
};
