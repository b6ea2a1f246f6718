#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <initializer_list>
#include <optional>
#include <set>
#include <string>

#include "engine/core/SceneObject.h"
#include "engine/device/ScriptedDevice.h"
#include "tests/tour/runner/Mishap.h"
#include "tests/tour/runner/Script.h"

// Plays the commands of a script in the client, headless, at the stepped clock. Talks to the sample world
// through `ask`, since that lives in the program that outlasts restarts of the client.
class Player {
public:
    using Ask = std::function<std::string(const std::string& request)>;

    Player(std::string script, std::string pictureFolder, Ask ask);

    enum class End { Done, Restart, Kill, Move };
    // Plays from the command at that place on; moves the place behind what was played.
    End Play(const std::vector<Command>& commands, std::size_t& at);

private:
    struct Astray {};  // nothing comes any more of what the script looks for

    End PlayScript(const std::vector<Command>& commands, std::size_t& at);
    void Do(const Command& command);
    void TypeAt(glm::vec2 point, const std::string& text);
    void Sleep(double seconds);
    void LetCome(const Command& command);
    void KeepGreetingsAway();
    void Step();
    void Run(double seconds);
    void Rest(double seconds);
    void Agree(int line);
    bool HasMishap();
    void TryAgain();
    void GoHome();
    bool TapOneOf(std::initializer_list<const char*> objects);
    void Await(const Command& command, const std::string& what, const std::function<bool()>& condition);
    glm::vec2 Touchable(const Command& command, const std::string& object);
    static std::optional<glm::vec2> FindTouchable(const std::string& object);
    void Carry(const Command& command);
    void Flick(const Command& command);
    void Drop();
    void TakePicture(const std::string& name);
    void CheckTexts(int line);
    void CompareWithWhole(int line, const std::string& name);

    std::string script;
    Ask ask;
    engine::ScriptedDevice device;
    bool isStarted = false;
    std::set<std::string> greetings;  // those that may come
    glm::vec2 finger{0};              // while it carries something
    bool isCarrying = false;          // another finger taps meanwhile
    Mishap mishap;  // the first
    bool hasMishap = false, isTryingAgain = false;
    double told = 0;        // until then he has read of it
    bool isKilled = false;  // the mishap's restart is behind it
};
