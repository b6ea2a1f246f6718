#pragma once
#include <memory>
#include <string>

namespace sample {

// A world to play in on one machine: the game server and the asset host on the loopback address, on free
// ports, with state that changes. They answer on threads of their own until this object ends.
class SampleWorld {
public:
    SampleWorld();
    ~SampleWorld();

    // The deployment settings that lead a client here, as the text of their file.
    std::string Settings() const;

    // What a tour or a developer tells the servers ("answer user/login 4001", "stop", "start"…). Empty when
    // it was understood, otherwise what is wrong.
    std::string Command(const std::string& words);

    // Whether the game server has seen a request to this path ("user/login") that was not yet asked about;
    // earlier ones count as asked about too.
    bool TakeRequest(const std::string& path);

    // Writes a line for each request from now on: address, headers and body as they came, and the reply.
    void RecordTo(const std::string& file);

private:
    struct Servers;
    std::unique_ptr<Servers> servers;
};

}  // namespace sample
