#pragma once

namespace game {

// The two copies of every master table: one with only the keys, which ships with the client, and the full one
// from the game server.
struct DatabaseEnum {
    enum GetFromType { Client = 0, Server = 1 };
};

}  // namespace game
