#pragma once
#include <exception>
#include <string>

#include "engine/core/Routine.h"
#include "game/core/GameErrorCode.h"

namespace game {

// Reports an error that the current operation can't recover from. The game returns to the title when the
// player closes the dialog.
struct FatalError {
    static void Report(GameErrorCode errorCode, const std::string& debugMessage,
                       const std::exception* innerException = nullptr);

    // Reports the error and never returns. Await it to stop the calling routine permanently.
    static engine::Routine ReportBreak(GameErrorCode errorCode, std::string debugMessage);

    static std::string MessageText(GameErrorCode errorCode, const std::string& debugMessage,
                                   const std::exception* innerException);
};

}  // namespace game
