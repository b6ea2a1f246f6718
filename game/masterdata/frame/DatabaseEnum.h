#pragma once

namespace game {

// The two copies of every master table: Client contains only the keys and ships with the client, Server is
// the full copy from the game server.
struct DatabaseEnum {
    enum GetFromType { Client = 0, Server = 1 };
};

}  // namespace game
