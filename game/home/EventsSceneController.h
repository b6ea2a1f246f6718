#pragma once
#include "game/masterdata/competition/TeamType.h"
#include "game/ui/screens/SampleSceneController.h"

namespace game {

// The door to the event's match: leads on to the squad screen as soon as it is open.
class EventsSceneController : public SampleSceneController {
public:
    engine::Routine OnStart() override;

protected:
    TeamType MatchKind = TeamType::Event;

private:
    BOOST_DESCRIBE_CLASS(EventsSceneController, (SampleSceneController), (), (), ())
};

// Screens that say that there is nothing yet.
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
