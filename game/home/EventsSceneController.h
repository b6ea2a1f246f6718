#pragma once
#include "game/masterdata/competition/TeamType.h"
#include "game/ui/screens/SampleSceneController.h"

namespace game {

// The screen for event matches. It immediately opens the squad screen to prepare for the next event match.
class EventsSceneController : public SampleSceneController {
public:
    engine::Routine OnStart() override;
    void OnButton(int destination);  // 1: starts the match; other values do nothing

protected:
    TeamType MatchKind = TeamType::Event;

private:
    BOOST_DESCRIBE_CLASS(EventsSceneController, (SampleSceneController), (OnButton), (), ())
};

// Placeholder screens for features that aren't implemented yet.
struct MailSceneController : SampleSceneController {
    BOOST_DESCRIBE_CLASS(MailSceneController, (SampleSceneController), (), (), ())
};
struct HelpSceneController : SampleSceneController {
    BOOST_DESCRIBE_CLASS(HelpSceneController, (SampleSceneController), (), (), ())
};
struct ExchangeSceneController : SampleSceneController {
    BOOST_DESCRIBE_CLASS(ExchangeSceneController, (SampleSceneController), (), (), ())
};

}  // namespace game
