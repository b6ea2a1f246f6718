#pragma once

namespace game {

// Every master table has two versions. Client: only the keys, ships with the client. Server: all columns,
// downloaded from the game server.
struct DatabaseEnum {
    enum GetFromType { Client = 0, Server = 1 };
};

}  // namespace game
