#include "tests/tour/runner/TourRunner.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <glm/common.hpp>
#include <iostream>
#include <iterator>
#include <set>
#include <sstream>
#include <utility>

#include "engine/core/Loop.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/ui/Pointer.h"
#include "engine/web/WebRequest.h"
#include "engine/window/Window.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/EnumNames.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/devtools/DevTools.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "sample/DeviceSettings.h"
#include "sample/server/InventoryText.h"
#include "tests/tour/runner/DisplayFaults.h"
#include "tests/tour/runner/DownloadedAssets.h"
#include "tests/tour/runner/FilmStrip.h"
#include "tests/tour/runner/ScreenQueries.h"
#include "tests/tour/runner/ScreenshotFolder.h"

using namespace engine;

namespace {

// Removes the home screen's requests from a list of requests. Their order and number vary, so scripts only
// write "home" instead of listing them.
std::string RemoveHomeRequests(const std::string& requests) {
    static const std::set<std::string> homeRequests{"user/get_user_footballer_list",
                                                    "user/get_all_user_team",
                                                    "user/get_user_item",
                                                    "item/get_new_presentNum",
                                                    "friend/get_friend_requests",
                                                    "home/get_home_info",
                                                    "championship/get_season_list",
                                                    "championship/get_group_match_list",
                                                    "user/get_user_profile_list",
                                                    "championship/receive_result_reward"};
    std::istringstream words(requests);
    std::string others;
    for (std::string request; words >> request;)
        if (!homeRequests.contains(request)) others += (others.empty() ? "" : " ") + request;
    return others;
}

constexpr double timeoutSeconds = 60;  // timeout for each command, in game time
constexpr double tapSeconds = 0.07;    // how long a tap touches the screen

// Returns the path of the file where the command `note` stores an object's text. The file is in the output
// folder, which all simulated devices share.
std::string NotePath(std::string object) {
    std::ranges::replace(object, '/', '-');
    return screenshotFolder + "/" + object + ".txt";
}

// Translates a text key, and returns the translation up to the first placeholder. Returns any other text
// unchanged. Scripts use text keys so that changes of the wording don't break them.
std::string TranslateKey(const std::string& text) {
    const auto& texts = game::TextManager::Instance();
    if (!texts.IsKeyCheck(text)) return text;
    const std::string words = texts.GetString(text);
    return words.substr(0, words.find('{'));
}

// Returns true for commands that don't need the title screen, because they set up the device or the server,
// or start the client with another scene.
bool IsSetupCommand(const std::string& command) {
    static const std::set<std::string> commands{"screen", "language", "server", "downloaded", "save",
                                                "deploy", "with",     "start",  "tools"};
    return commands.contains(command);
}

// Compares two lists of words. Marks words that only `first` contains with +, those that only `second`
// contains with -.
std::string DifferenceBetween(const std::string& first, const std::string& second) {
    auto wordsIn = [](const std::string& text) {
        std::istringstream words(text);
        return std::set<std::string>(std::istream_iterator<std::string>(words), {});
    };
    const auto firstWords = wordsIn(first), secondWords = wordsIn(second);
    std::string difference;
    for (const auto& word : firstWords)
        if (!secondWords.contains(word)) difference += " +" + word;
    for (const auto& word : secondWords)
        if (!firstWords.contains(word)) difference += " -" + word;
    return difference;
}

// Returns true if the client should know what the player owns. It doesn't before the login, nor before it has
// requested the footballers of a new club. The rewards of a match are added after the match, and those in a
// dialog when it closes.
bool KnowsInventory() {
    const auto player = game::UserDataManager::Instance();
    if (!game::GameSceneManager::IsExists() || !player->UserData || !player->UserPoint) return false;
    if (game::UserFootballerManager::Instance()->UserAllFootballerList.empty()) return false;
    using enum game::GameSceneName;
    const auto scene = game::GameSceneManager::Instance()->CurrentSceneName();
    return scene != Title && scene != Download && scene != Match && game::Dialog::DialogObjects.empty();
}

}  // namespace

TourRunner::TourRunner(std::string script, std::string folder, Ask ask)
    : script(std::move(script)), ask(std::move(ask)) {
    screenshotFolder = std::move(folder);
    if (const auto faults = InjectedFault::FromEnvironment(); !faults.empty()) fault = faults.front();
}

// Plays the script, and checks that client and server agree on what the player owns. After an injected fault,
// navigates to the home screen first.
TourRunner::End TourRunner::Play(const std::vector<Command>& commands, std::size_t& commandIndex) {
    // Tells the next client process that the script was aborted because of the fault.
    const std::size_t abortedIndex = commands.size() + 1;
    wasKilled = fault.number && commandIndex == abortedIndex;
    // Ask the server for the number of requests so far, because this client process may have been started in
    // the middle of the tour.
    isFaultInjected = fault.number && std::stoi(ask("count")) >= fault.number;
    try {
        const End end = wasKilled ? End::Done : PlayScript(commands, commandIndex);
        if (end != End::Done) return end;
        if (!IsFaultInjected()) {
            if (KnowsInventory()) CheckInventory(0);
            return end;
        }
    } catch (const FaultTimeout&) {
        commandIndex = abortedIndex;
        if (fault.kind == "kill" && !wasKilled) return End::Kill;
    }
    GoHome();
    CheckInventory(0);
    return End::Done;
}

TourRunner::End TourRunner::PlayScript(const std::vector<Command>& commands, std::size_t& commandIndex) {
    // Execute all `with` commands first, because they apply to the whole tour.
    for (const Command& command : commands)
        if (command.name == "with") AllowAutomaticDialogs(command);

    // After a restart, the new client process needs the same screen size and system language as before.
    for (std::size_t i = 0; i < commandIndex; ++i)
        if (commands[i].name == "screen" || commands[i].name == "language") Execute(commands[i]);

    while (commandIndex < commands.size()) {
        const Command& command = commands[commandIndex++];
        if (command.name == "restart") return command.arguments.empty() ? End::Restart : End::NewDevice;
        if (command.name == "kill") return End::Kill;
        if (!isStarted && !IsSetupCommand(command.name)) StartWith("Title");
        Execute(command);
        CheckSavedSettings(command.line);
    }
    return End::Done;
}

void TourRunner::Execute(const Command& command) {
    const auto& [line, name, arguments] = command;

    if (name == "tap" || name == "hold") return Tap(command);
    if (name == "drag") return Drag(command);
    if (name == "carry") return StartDrag(command);
    if (name == "move") return MoveDrag({std::stof(arguments[0]), std::stof(arguments[1])});
    if (name == "drop") return EndDrag();
    if (name == "flick") return Flick(command);
    if (name == "type") return Type(command);
    if (name == "back") return Press(Key::Back);

    if (name == "scene") return AwaitScene(command);
    if (name == "see") return AwaitContent(command);
    if (name == "gone") return AwaitDisappearance(command);
    if (name == "on") return AwaitToggle(command);
    if (name == "disabled") return AwaitDisabledButton(command);
    if (name == "request") return AwaitRequest(command);
    if (name == "requests") return CheckRequests(command);
    if (name == "agree") return CheckInventory(line);

    if (name == "run") return Run(std::stod(arguments[0]));
    if (name == "rest") return RunInRealTime(std::stod(arguments[0]));
    if (name == "watch") return Watch(command);
    if (name == "film") return Film(command);
    if (name == "screenshot") return TakeCheckedScreenshot(command);
    if (name == "note") return Note(command);

    if (name == "start") return StartWith(arguments[0]);
    if (name == "tools") return StartTools(command);
    if (name == "go") return GoTo(command);
    if (name == "screen") return Screen::SetSize({std::stof(arguments[0]), std::stof(arguments[1])});
    if (name == "downloaded") return SkipDownload(command);
    if (name == "save") return sample::StoreSetting(arguments[0], std::stoi(arguments[1]));
    if (name == "deploy") return game::DeploymentSettings::Set(arguments[0], command.JoinArguments(1));
    if (name == "server") return ControlServer(command);
    if (name == "language") device.languageCode = arguments[0];
}

void TourRunner::StartWith(const std::string& scene) {
    World::LoadScene(scene);
    isStarted = true;
}

void TourRunner::StartTools(const Command& command) {
    if (isStarted) return;
    const std::string tool = command.arguments.empty() ? "" : command.arguments[0];
    game::DevTools::Start(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "devtools", tool);
    isStarted = true;
    hasTools = true;
}

void TourRunner::SkipDownload(const Command& command) {
    const bool hasBundles = command.arguments.empty();  // the alternative is "downloaded nothing"
    if (hasBundles) InstallAssetBundles();
    MarkDownloadComplete();
}

void TourRunner::GoTo(const Command& command) {
    const std::string& name = command.arguments[0];
    const auto scene = game::FindEnumValue<game::GameSceneName>(name);
    if (!scene) FailAt(script, command.line, "there is no scene " + name);
    game::GameSceneManager::Instance()->ChangeScene(*scene);
}

void TourRunner::ControlServer(const Command& command) {
    const std::string error = ask("server " + command.JoinArguments());
    if (!error.empty()) FailAt(script, command.line, error);
    if (command.arguments[0] == "wait") AdvanceClock(std::stod(command.arguments[1]));
}

// Waits until a scene has accepted input for several frames. The first frame isn't enough: the screen can
// send a request just after it has appeared, and touches are ignored until the reply arrives.
void TourRunner::AwaitScene(const Command& command) {
    const std::string& scene = command.arguments[0];
    int readyFrames = 0;
    Await(command, "the scene " + scene, [&] {
        readyFrames = IsSceneReady(scene) ? readyFrames + 1 : 0;
        return readyFrames > 10;
    });
}

// Waits until an object appears or displays the expected contents. If some of them never appear, the error
// message names the first one that was missing when the object displayed most of them.
void TourRunner::AwaitContent(const Command& command) {
    std::string missing = command.JoinArguments();
    std::size_t mostShown = 0;
    Await(command, missing, [&] {
        if (IsDisplayed(command)) return true;
        const std::vector<Content> expected = ExpectedContents(command);
        const std::size_t shown = CountShown(command.arguments[0], expected);
        if (shown > mostShown)
            missing = expected[shown].ToString() + " after " + expected[shown - 1].ToString() + " in " +
                      command.arguments[0];
        mostShown = std::max(mostShown, shown);
        return false;
    });
}

// Fails if the object has been renamed, because it would always seem to have disappeared.
void TourRunner::AwaitDisappearance(const Command& command) {
    Await(command, command.JoinArguments() + " to disappear", [&] { return !IsDisplayed(command); });
    const std::string unknownName = FindUnknownName(command.arguments[0]);
    if (!unknownName.empty()) FailAt(script, command.line, "there is no object " + unknownName);
}

// Returns true if the object in the command's first argument is visible and displays the expected contents.
bool TourRunner::IsDisplayed(const Command& command) const {
    return Shows(command.arguments[0], ExpectedContents(command));
}

// Returns the contents in the arguments after the first: texts, `noted OBJECT`, `image NAME` and
// `filled PERCENT`.
std::vector<Content> TourRunner::ExpectedContents(const Command& command) const {
    const auto& arguments = command.arguments;
    std::vector<Content> contents;
    for (std::size_t i = 1; i < arguments.size(); ++i) {
        const std::string& argument = arguments[i];
        const bool isLast = i + 1 == arguments.size();
        if (argument == "noted" && !isLast)
            contents.push_back({.value = ReadNote(command, arguments[++i])});
        else if (argument == "image" && !isLast)
            contents.push_back({Content::Kind::Image, arguments[++i]});
        else if (argument == "filled" && !isLast)
            contents.push_back({Content::Kind::Gauge, arguments[++i]});
        else
            contents.push_back({.value = TranslateKey(argument)});
        // An empty text, or the translation of a text key that begins with a placeholder.
        if (contents.back().value.empty())
            FailAt(script, command.line, "any text would match \"" + argument + "\"");
    }
    return contents;
}

void TourRunner::AwaitToggle(const Command& command) {
    const std::string& object = command.arguments[0];
    Await(command, object + " to be on", [&] { return std::ranges::any_of(FindActive(object), IsOn); });
}

void TourRunner::AwaitDisabledButton(const Command& command) {
    const std::string& object = command.arguments[0];
    Await(command, object + " to be disabled",
          [&] { return std::ranges::any_of(FindActive(object), IsDisabled); });
}

void TourRunner::AwaitRequest(const Command& command) {
    const std::string& path = command.arguments[0];
    Await(command, "a request to " + path, [&] { return ask("request " + path) == "yes"; });
}

void TourRunner::CheckRequests(const Command& command) {
    std::string received = ask("requests"), expected = command.JoinArguments();
    const std::string_view home = " home";
    if (expected.ends_with(home)) {
        expected = RemoveHomeRequests(expected.substr(0, expected.size() - home.size()));
        received = RemoveHomeRequests(std::move(received));
    }
    if (received != expected && !isFaultInjected)
        FailAt(script, command.line, "the requests were: " + received);
}

// Stores the text that an object displays.
void TourRunner::Note(const Command& command) {
    const std::string& object = command.arguments[0];
    Await(command, object, [&] { return !TextOf(object).empty(); });
    std::ofstream(NotePath(object)) << TextOf(object);
}

// Returns the text that an earlier `note` command has stored for this object.
std::string TourRunner::ReadNote(const Command& command, const std::string& object) const {
    std::string text;
    std::getline(std::ifstream(NotePath(object)), text);
    if (text.empty()) FailAt(script, command.line, "there is no 'note " + object + "' before this line");
    return text;
}

void TourRunner::Film(const Command& command) {
    const auto& arguments = command.arguments;
    const double duration = std::stod(arguments[1]);
    const double interval = arguments.size() > 2 ? std::stod(arguments[2]) : 0.5;
    FilmStrip strip;
    for (double remaining = duration; remaining > 0; remaining -= interval) {
        strip.Add();
        Run(interval);
    }
    strip.Save(arguments[0]);
}

// Lets game time pass, and checks that each frame is redrawn correctly.
void TourRunner::Watch(const Command& command) {
    const double end = Time::UnscaledNow() + std::stod(command.arguments[0]);
    while (Time::UnscaledNow() < end) {
        Step();
        Renderer::DrawFrame();
        CompareWithFullRedraw(command.line, "watched");
    }
}

void TourRunner::TakeCheckedScreenshot(const Command& command) {
    const std::string& name = command.arguments[0];
    TakeScreenshot(name);
    CheckDisplay(command.line);
    CompareWithFullRedraw(command.line, name);
    if (!isFaultInjected && KnowsInventory()) CheckInventory(command.line);
}

// Taps or holds an object. A tap can have an offset from the center of the object, or the argument "twice".
void TourRunner::Tap(const Command& command) {
    const auto& arguments = command.arguments;
    const bool isHold = command.name == "hold";
    const bool isDoubleTap = !isHold && arguments.size() == 2;
    const double duration = isHold ? std::stod(arguments[1]) : tapSeconds;
    glm::vec2 point = AwaitTouchable(command, arguments[0]);
    if (arguments.size() == 3) point += glm::vec2(std::stof(arguments[1]), std::stof(arguments[2]));

    const int finger = isDragging ? 1 : 0;
    for (int times = isDoubleTap ? 2 : 1; times > 0; --times) TouchAt(point, finger, duration);
}

void TourRunner::TouchAt(glm::vec2 point, int finger, double duration) {
    Input::TouchDown(finger, point);
    Run(duration);
    Input::TouchUp(finger, point);
    Step();
}

void TourRunner::Press(Key key) {
    Input::Press(key);
    Step();
}

void TourRunner::Type(const Command& command) {
    const auto& arguments = command.arguments;
    const glm::vec2 point = AwaitTouchable(command, arguments[0]);
    if (arguments[1] == "copied") return TypeAt(point, device.copiedText);
    TypeAt(point, arguments[1] == "noted" ? ReadNote(command, arguments[2]) : arguments[1]);
}

void TourRunner::TypeAt(glm::vec2 point, const std::string& text) {
    Input::TouchDown(0, point);
    Step();
    Input::TouchUp(0, point);
    Step();
    Press(Key::SelectAll);
    Input::Type(text);
    Step();
    Press(Key::Enter);
}

// Advances the client's clock after the script has advanced the server's clock.
void TourRunner::AdvanceClock(double seconds) {
    using game::MenuUtility;
    const auto now = MenuUtility::CurrentTime().AddSeconds(seconds).ToUniversalTime();
    MenuUtility::SyncServerTime(now.ToString() + "Z", 0, {});
}

void TourRunner::AllowAutomaticDialogs(const Command& command) {
    for (const std::string& kind : command.arguments) {
        if (kind != "tutorials" && kind != "news" && kind != "bonus")
            FailAt(script, command.line, "unknown argument; 'with' accepts tutorials, news and bonus");
        allowedDialogs.insert(kind);
    }
}

// Runs the client in real time and displays its frames in a window, like the real client's main loop.
void TourRunner::RunInRealTime(double seconds) {
    using Clock = std::chrono::steady_clock;
    const std::chrono::duration<double> frame(Time::frameLength);
    const double end = Time::UnscaledNow() + seconds;
    auto last = Clock::now();
    while (Time::UnscaledNow() < end && Window::PollEvents()) {
        const auto now = Clock::now();
        const std::chrono::duration<double> elapsed = now - std::exchange(last, now);
        SuppressAutomaticDialogs();
        StepFrame(elapsed.count());
        if (Renderer::DrawFrame()) Window::Present();
        PollWebRequestsUntil(now + std::chrono::duration_cast<Clock::duration>(frame));
    }
}

// Prevents the game from opening news, login bonuses and tutorials automatically, unless the script allows
// them. Most tours test something else, and would have to close these dialogs first.
void TourRunner::SuppressAutomaticDialogs() {
    if (!game::GameManager::IsExists() || !game::TutorialManager::IsExists()) return;
    auto manager = game::GameManager::Instance();
    if (!allowedDialogs.contains("news")) manager->IsLogin = false;
    if (!allowedDialogs.contains("bonus")) manager->LoginBounsIsGet = true;
    if (allowedDialogs.contains("tutorials")) return;

    // Suppress all tutorials except the first, which is needed to found a club.
    for (const auto& tutorial : game::EnumMembers<game::TutorialID>())
        if (tutorial.value != static_cast<int>(game::TutorialID::First))
            game::TutorialManager::Instance()->CurrentTutorialIDs.insert(static_cast<int>(tutorial.value));
}

// Executes a frame. While the client waits for replies, game time doesn't pass faster than real time.
// Otherwise, the tour would time out on a busy computer.
void TourRunner::Step() {
    using Clock = std::chrono::steady_clock;
    SuppressAutomaticDialogs();
    const Clock::time_point start = Clock::now();
    const std::chrono::duration<double> frame(Time::frameLength);
    while (WaitForWebRequests(20) && Clock::now() - start < frame) continue;
    StepFrame(Time::frameLength);
    if (IsFaultInjected()) TapRetry();
}

void TourRunner::Run(double seconds) {
    const int frames = std::max(1, static_cast<int>(std::lround(seconds / Time::frameLength)));
    for (int frame = 0; frame < frames; ++frame) Step();
}

void TourRunner::Await(const Command& command, const std::string& what,
                       const std::function<bool()>& condition) {
    using Clock = std::chrono::steady_clock;
    const double end = Time::UnscaledNow() + timeoutSeconds;
    // Game time can pass much faster than real time. Other threads need the latter, for example to unpack
    // downloads.
    const Clock::time_point earliestEnd = Clock::now() + std::chrono::seconds(20);
    while (!condition()) {
        if (Time::UnscaledNow() >= end && Clock::now() >= earliestEnd) FailAfterTimeout(command, what);
        Step();
    }
}

void TourRunner::FailAfterTimeout(const Command& command, const std::string& what) {
    TakeScreenshot("failed");
    const std::string displayed = command.arguments.empty() ? "" : AllTextsOf(command.arguments[0]);
    if (!displayed.empty()) std::cerr << command.arguments[0] << " displays:\n" << displayed;
    if (!IsFaultInjected())
        FailAt(script, command.line, "timed out waiting for " + what + " (see failed.png)");

    std::cerr << script << ":" << command.line << ": after the fault, timed out waiting for " << what
              << std::endl;
    throw FaultTimeout();
}

glm::vec2 TourRunner::AwaitTouchable(const Command& command, const std::string& path) {
    std::optional<glm::vec2> point;
    Await(command, path + " to be touched", [&] {
        point = FindTouchable(path);
        return point.has_value();
    });
    return *point;
}

std::optional<glm::vec2> TourRunner::FindTouchable(const std::string& path) {
    for (const auto& object : FindActive(path)) {
        const glm::vec2 point = CenterOf(object);
        const bool isOnScreen = glm::clamp(point, glm::vec2(0), Screen::Size()) == point;
        if (!isOnScreen) continue;
        const Ptr<SceneObject> hit = PointerSystem::FrontmostAt(point);
        if (hit && hit->IsUnder(object.Raw())) return point;
    }
    return std::nullopt;
}

// Touches an object and drags it. The finger then rests for a moment, so a scroll view doesn't keep scrolling
// when the finger is lifted.
void TourRunner::StartDrag(const Command& command) {
    const glm::vec2 start = AwaitTouchable(command, command.arguments[0]);
    const glm::vec2 offset(std::stof(command.arguments[1]), std::stof(command.arguments[2]));
    Input::TouchDown(0, start);
    Step();
    constexpr int steps = 10;
    for (int step = 1; step <= steps; ++step) {
        Input::TouchMove(0, start + offset * (static_cast<float>(step) / steps));
        Step();
    }
    Run(0.3);
    dragPosition = start + offset;
    isDragging = true;
}

void TourRunner::MoveDrag(glm::vec2 offset) {
    dragPosition += offset;
    Input::TouchMove(0, dragPosition);
    Step();
}

void TourRunner::Drag(const Command& command) {
    StartDrag(command);
    EndDrag();
}

// Performs a flick gesture: the finger is lifted while it is still moving, so scroll views keep scrolling.
void TourRunner::Flick(const Command& command) {
    const glm::vec2 start = AwaitTouchable(command, command.arguments[0]);
    const glm::vec2 offset(std::stof(command.arguments[1]), std::stof(command.arguments[2]));
    Input::TouchDown(0, start);
    for (float fraction : {0.3f, 0.65f, 1.0f}) {
        Step();
        Input::TouchMove(0, start + offset * fraction);
    }
    Input::TouchUp(0, start + offset);
    Step();
}

void TourRunner::EndDrag() {
    Input::TouchUp(0, dragPosition);
    isDragging = false;
    Step();
}

// Checks that client and server agree on what the player owns, and on the player's squads. Waits up to ten
// seconds for outstanding replies before the tour fails.
void TourRunner::CheckInventory(int line) {
    const auto player = game::UserDataManager::Instance();
    const double end = Time::UnscaledNow() + 10;
    std::string clientInventory, serverInventory;
    while (Time::UnscaledNow() < end) {
        const bool isLoggedIn = player->UserData && player->UserPoint;
        if (isLoggedIn) {
            serverInventory = ask("inventory " + std::to_string(player->UserData->id));
            clientInventory =
                sample::InventoryText(*player->UserData, *player->UserPoint, player->AllUserItemList,
                                      game::UserFootballerManager::Instance()->UserAllFootballerList,
                                      game::TeamManager::Instance()->AllMyTeamList);
            if (clientInventory == serverInventory) return;
        }
        Step();
    }

    TakeScreenshot("failed");
    FailAt(script, line,
           "client (+) and server (-) disagree on the player's club:" +
               DifferenceBetween(clientInventory, serverInventory));
}

// Fails the tour if a setting has changed but isn't on disk yet. Players can close the game at any time.
// Saves the settings to find out whether that changes the file.
void TourRunner::CheckSavedSettings(int line) {
    using game::SaveDataUtility;
    constexpr std::string_view file = SaveDataUtility::SaveNameUserData;
    constexpr bool isEncrypted = true;
    if (!game::GameManager::IsExists() || !SaveDataUtility::FileExists(file, isEncrypted)) return;

    auto readFile = [file] {
        std::string json;
        SaveDataUtility::EncryptLoad(file, json);
        std::ranges::replace(json, ',', ' ');  // DifferenceBetween compares words
        return json;
    };
    const std::string saved = readFile();
    SaveDataUtility::SaveUserData();
    const std::string current = readFile();
    if (current == saved) return;
    FailAt(script, line, "a changed setting (+) hasn't been saved (-):" + DifferenceBetween(current, saved));
}

// Returns true once the server has received the request with the injected fault. If the client process must
// be killed at this point, throws FaultTimeout, which makes Play return End::Kill.
bool TourRunner::IsFaultInjected() {
    if (!fault.number || isFaultInjected) return isFaultInjected;
    isFaultInjected = std::stoi(ask("count")) >= fault.number;
    if (!isFaultInjected) return false;

    retryUntil = Time::UnscaledNow() + 3;
    if (fault.kind == "kill" && !wasKilled) throw FaultTimeout();
    return true;
}

// If a dialog offers to retry after the injected fault, taps "retry", as a player would.
void TourRunner::TapRetry() {
    if (isRetrying || Time::UnscaledNow() > retryUntil) return;
    if (!Shows("Dialog", {{.value = game::TextManager::Instance().GetString("COMMON_BUTTON_RETRY")}})) return;
    isRetrying = true;
    Run(0.5);
    TapFirstAvailable({"Dialog/Button1"});
    Run(0.5);
    isRetrying = false;
}

// Taps the first object in the list that is visible and not covered. Returns false if there is none.
bool TourRunner::TapFirstAvailable(std::initializer_list<const char*> objects) {
    for (const char* object : objects) {
        const auto point = FindTouchable(object);
        if (!point) continue;
        constexpr int spareFinger = 2;  // index of a finger that scripts don't use
        TouchAt(*point, spareFinger, tapSeconds);
        return true;
    }
    return false;
}

// Navigates from any screen to the home screen. Repeatedly taps a button such as OK or Next, or presses the
// back key if there is no such button.
void TourRunner::GoHome() {
    if (!isStarted) StartWith("Title");
    const double start = Time::UnscaledNow();
    while (Time::UnscaledNow() < start + 5 * timeoutSeconds) {
        // If the home screen isn't reached within a minute, the cause may be a server failure that the script
        // simulates. So end all simulated failures.
        if (Time::UnscaledNow() > start + timeoutSeconds)
            for (const char* command : {"clear", "start", "assets clear", "assets start"})
                ask(std::string("server ") + command);

        const bool isDialogOpen = !game::Dialog::DialogObjects.empty();
        if (!isDialogOpen && IsSceneReady("Home")) return;
        EnterClubName();
        const bool isContinued =
            TapFirstAvailable({"SubTutorialHeavyView", "MatchTutorialWindow/Window", "GuestButton",
                               "StartArea", "Skip", "OKButton", "Ok", "Next"});
        const bool isTitle = game::Dialog::DialogObjects.empty() && IsSceneReady("Title");
        if (!isContinued && !isTitle) GoBack();
        Run(0.5);
    }
    TakeScreenshot("failed");
    FailAt(script, 0, "the home screen can't be reached");
}

// If the player has to found a club first, enters a name for it.
void TourRunner::EnterClubName() {
    const std::string club = "Wayward";
    const auto input = FindTouchable("NameInput");
    if (input && TextOf("NameInput") != club) TypeAt(*input, club);
}

// Closes the current dialog or, if there is none, leaves the current screen.
void TourRunner::GoBack() {
    const auto& dialogs = game::Dialog::DialogObjects;
    const auto openDialogs = dialogs.size();
    Input::Press(Key::Back);
    Run(0.5);
    if (openDialogs > 0) {
        const bool isClosed = dialogs.size() != openDialogs;
        if (!isClosed) TapFirstAvailable({"Dialog/Button1"});  // the back key doesn't close this dialog
        return;
    }
    if (dialogs.empty()) return;

    // The back key has opened a dialog: "Save the squad?" or "Quit the game?". Pressing it again answers no.
    // Then confirm that the changes are discarded or, as a new player, recruit the first footballers.
    Input::Press(Key::Back);
    Run(0.5);
    TapFirstAvailable({"Dialog/Button1", "DozenGachaButton"});
}

void TourRunner::TakeScreenshot(const std::string& name) {
    Renderer::DrawFrame();
    const std::string file = screenshotFolder + "/" + name + ".png";
    if (!Renderer::ReadPixels().SavePng(file)) FailAt(script, 0, "can't write " + file);
}

void TourRunner::CheckDisplay(int line) {
    if (!game::GameSceneManager::IsExists()) return;  // a test scene, which can contain anything
    // The developer tools play matches without teams, so the commentary contains no names.
    const std::string fault = FindDisplayFault(!hasTools);
    if (!fault.empty()) FailAt(script, line, fault);
}

// The renderer normally redraws only the regions that have changed. Checks that the current frame is
// identical to a full redraw.
void TourRunner::CompareWithFullRedraw(int line, const std::string& name) {
    Renderer::DrawFrame();  // creates missing mipmaps, which would otherwise make the images differ
    const Bitmap partialRedraw = Renderer::ReadPixels();
    Renderer::Invalidate();
    Renderer::DrawFrame();
    const Bitmap fullRedraw = Renderer::ReadPixels();
    if (partialRedraw.pixels == fullRedraw.pixels) return;

    partialRedraw.SavePng(screenshotFolder + "/" + name + "-in-parts.png");
    fullRedraw.SavePng(screenshotFolder + "/" + name + "-whole.png");
    FailAt(script, line, "the partial redraw differs from a full one (see " + name + "-whole.png)");
}
