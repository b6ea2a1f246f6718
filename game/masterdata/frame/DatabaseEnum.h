#pragma once

namespace game {

// The two versions of every master table. The Client version contains only the keys and ships with the
// client. The Server version contains all columns and is downloaded from the game server.
struct DatabaseEnum {
    enum GetFromType { Client = 0, Server = 1 };
};

}  // namespace game
