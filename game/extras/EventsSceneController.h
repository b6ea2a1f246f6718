#pragma once
#include "game/ui/EmptySceneController.h"

namespace game {

// The door to the event's match: leads on to the squad screen as soon as it is open.
class EventsSceneController : public EmptySceneController {
public:
    engine::Routine OnStart() override;

    BOOST_DESCRIBE_CLASS(EventsSceneController, (EmptySceneController), (), (), ())
};

// Screens that say that there is nothing yet.
struct MailSceneController : EmptySceneController {
    BOOST_DESCRIBE_CLASS(MailSceneController, (EmptySceneController), (), (), ())
};
struct HelpSceneController : EmptySceneController {
    BOOST_DESCRIBE_CLASS(HelpSceneController, (EmptySceneController), (), (), ())
};
struct ExchangeSceneController : EmptySceneController {
    BOOST_DESCRIBE_CLASS(ExchangeSceneController, (EmptySceneController), (), (), ())
};

}  // namespace game
