#pragma once
#include <exception>
#include <string>

#include "engine/core/Routine.h"
#include "game/core/GameErrorCode.h"

namespace game {

// Tells the player of an error from which the current flow can't recover; closing the message leads to the
// title.
struct FatalError {
    static void Report(GameErrorCode errorCode, const std::string& debugMessage,
                       const std::exception* innerException = nullptr);

    // Reports, and then never ends: co_await it to stop a flow for good.
    static engine::Routine ReportBreak(GameErrorCode errorCode, std::string debugMessage);

    static std::string MessageText(GameErrorCode errorCode, const std::string& debugMessage,
                                   const std::exception* innerException);
};

}  // namespace game
