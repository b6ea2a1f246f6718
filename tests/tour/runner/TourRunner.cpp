#include "tests/tour/runner/TourRunner.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <glm/common.hpp>
#include <iostream>
#include <iterator>
#include <regex>
#include <set>
#include <sstream>
#include <utility>

#include "engine/core/Loop.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "engine/web/WebRequest.h"
#include "engine/window/Window.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/EnumNames.h"
#include "game/core/TextManager.h"
#include "game/devtools/DevTools.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/GameSceneManager.h"
#include "sample/DeviceSettings.h"
#include "sample/server/InventoryText.h"
#include "tests/tour/runner/DownloadedAssets.h"
#include "tests/tour/runner/FilmStrip.h"
#include "tests/tour/runner/ScreenQueries.h"
#include "tests/tour/runner/ScreenshotFolder.h"

using namespace engine;

namespace {

// Removes the home screen's requests from a list of requests. Their order and number vary, so scripts only
// write "home" instead of listing them.
std::string RemoveHomeRequests(std::string requests) {
    for (std::string request :
         {"user/get_user_footballer_list", "user/get_all_user_team", "user/get_user_item",
          "item/get_new_presentNum", "friend/get_friend_requests", "home/get_home_info",
          "championship/get_season_list", "championship/get_group_match_list", "user/get_user_profile_list",
          "championship/receive_result_reward"})
        for (std::size_t at; (at = requests.rfind(request)) != requests.npos;)
            requests.erase(at ? at - 1 : 0, request.size() + 1);
    return requests;
}

constexpr double timeoutSeconds = 60;  // timeout for each command, in game time

// Returns the path of the file where the command `note` stores an object's text. The file is in the output
// folder, which all simulated devices share.
std::string NotePath(std::string object) {
    std::ranges::replace(object, '/', '-');
    return screenshotFolder + "/" + object + ".txt";
}

std::string ReadNote(const std::string& object) {
    std::string text;
    std::getline(std::ifstream(NotePath(object)), text);
    return text;
}

// Translates a text key, and returns the translation up to the first placeholder. Returns any other text
// unchanged. Scripts use text keys so that changes of the wording don't break them.
std::string TranslateKey(const std::string& text) {
    const auto& texts = game::TextManager::Instance();
    if (!texts.IsKeyCheck(text)) return text;
    const std::string words = texts.GetString(text);
    return words.substr(0, words.find('{'));
}

// Returns true for commands that set up the device or the server, and therefore don't start the client.
bool IsSetupCommand(const std::string& command) {
    static const std::set<std::string> commands{"screen", "language", "server", "downloaded",
                                                "save",   "deploy",   "with"};
    return commands.contains(command);
}

}  // namespace

TourRunner::TourRunner(std::string script, std::string folder, Ask ask)
    : script(std::move(script)), ask(std::move(ask)) {
    screenshotFolder = std::move(folder);
    if (const auto faults = InjectedFault::FromEnvironment(); !faults.empty()) fault = faults.front();
}

// Plays the script. After an injected fault, also navigates to the home screen, and checks that client and
// server agree on what the player owns.
TourRunner::End TourRunner::Play(const std::vector<Command>& commands, std::size_t& commandIndex) {
    wasKilled = fault.number && commandIndex > commands.size();
    // Ask the server for the number of requests so far, because this client process may have been started in
    // the middle of the tour.
    isFaultInjected = fault.number && std::stoi(ask("count")) >= fault.number;
    try {
        const End end = wasKilled ? End::Done : PlayScript(commands, commandIndex);
        if (end != End::Done || !IsFaultInjected()) return end;
    } catch (const FaultTimeout&) {
        commandIndex = commands.size() + 1;  // tells the next client process that the script was aborted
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
        if (command.name == "start") {
            World::LoadScene(command.arguments[0]);
            isStarted = true;
            continue;
        }
        if (command.name == "downloaded") {
            if (command.arguments.empty()) InstallAssetBundles();
            MarkDownloadComplete();
            continue;
        }
        if (!isStarted && command.name == "tools") {
            game::DevTools::Start(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "devtools",
                                  command.arguments.empty() ? "" : command.arguments[0]);
            isStarted = true;
            continue;
        }
        if (!isStarted && !IsSetupCommand(command.name)) {
            World::LoadScene("Title");
            isStarted = true;
        }
        Execute(command);
    }
    return End::Done;
}

void TourRunner::Execute(const Command& command) {
    const auto& arguments = command.arguments;
    if (command.name == "screen") {
        Screen::SetSize({std::stof(arguments[0]), std::stof(arguments[1])});
    } else if (command.name == "language") {
        device.languageCode = arguments[0];
    } else if (command.name == "scene") {
        // A screen can send a request just after it has appeared, and touches are ignored until the reply
        // arrives. So wait until the screen has accepted input for several frames.
        int readyFrames = 0;
        Await(command, "the scene " + arguments[0],
              [&] { return (readyFrames = IsSceneReady(arguments[0]) ? readyFrames + 1 : 0) > 10; });
    } else if (command.name == "tap" || command.name == "hold") {
        glm::vec2 point = AwaitTouchable(command, arguments[0]);
        bool isDoubleTap = command.name == "tap" && arguments.size() == 2;
        if (arguments.size() == 3) point += glm::vec2(std::stof(arguments[1]), std::stof(arguments[2]));
        const int finger = isDragging ? 1 : 0;
        for (int times = isDoubleTap ? 2 : 1; times > 0; --times) {
            Input::TouchDown(finger, point);
            Run(command.name == "hold" ? std::stod(arguments[1]) : 0.07);
            Input::TouchUp(finger, point);
            Step();
        }
    } else if (command.name == "drag" || command.name == "carry") {
        StartDrag(command);
        if (command.name == "drag") EndDrag();
    } else if (command.name == "move") {
        dragPosition += glm::vec2(std::stof(arguments[0]), std::stof(arguments[1]));
        Input::TouchMove(0, dragPosition);
        Step();
    } else if (command.name == "flick") {
        Flick(command);
    } else if (command.name == "drop") {
        EndDrag();
    } else if (command.name == "go") {
        auto scene = game::FindEnumValue<game::GameSceneName>(arguments[0]);
        if (!scene) FailAt(script, command.line, "there is no scene " + arguments[0]);
        game::GameSceneManager::Instance()->ChangeScene(*scene);
    } else if (command.name == "back") {
        Input::Press(Key::Back);
        Step();
    } else if (command.name == "type") {
        TypeAt(AwaitTouchable(command, arguments[0]),
               arguments[1] == "noted" ? ReadNote(arguments[2]) : arguments[1]);
    } else if (command.name == "note") {
        Await(command, arguments[0], [&] { return !TextOf(arguments[0]).empty(); });
        std::ofstream(NotePath(arguments[0])) << TextOf(arguments[0]);
    } else if (command.name == "see") {
        if (arguments.size() > 2 && arguments[1] == "image")
            Await(command, "the image " + arguments[2] + " in " + arguments[0],
                  [&] { return ShowsImage(arguments[0], arguments[2]); });
        else if (arguments.size() > 1)
            Await(command, "the text \"" + arguments.back() + "\" in " + arguments[0], [&] {
                return ShowsText(arguments[0], arguments[1] == "noted" ? ReadNote(arguments[2])
                                                                       : TranslateKey(arguments[1]));
            });
        else
            Await(command, arguments[0], [&] { return !FindActive(arguments[0]).empty(); });
    } else if (command.name == "gone") {
        Await(command, arguments[0] + " to disappear", [&] { return FindActive(arguments[0]).empty(); });
    } else if (command.name == "on") {
        Await(command, arguments[0] + " to be on",
              [&] { return std::ranges::any_of(FindActive(arguments[0]), IsOn); });
    } else if (command.name == "agree") {
        CheckInventory(command.line);
    } else if (command.name == "run") {
        Run(std::stod(arguments[0]));
    } else if (command.name == "film") {
        FilmStrip strip;
        const double interval = arguments.size() > 2 ? std::stod(arguments[2]) : 0.5;
        for (double remaining = std::stod(arguments[1]); remaining > 0; remaining -= interval) {
            strip.Add();
            Run(interval);
        }
        strip.Save(arguments[0]);
    } else if (command.name == "watch") {
        for (double end = Time::UnscaledNow() + std::stod(arguments[0]); Time::UnscaledNow() < end;) {
            Step();
            Renderer::DrawFrame();
            CompareWithFullRedraw(command.line, "watched");
        }
    } else if (command.name == "rest") {
        RunInRealTime(std::stod(arguments[0]));
    } else if (command.name == "screenshot") {
        TakeScreenshot(arguments[0]);
        CheckTexts(command.line);
        CompareWithFullRedraw(command.line, arguments[0]);
    } else if (command.name == "server") {
        std::string error = ask("server " + command.JoinArguments());
        if (!error.empty()) FailAt(script, command.line, error);
        if (arguments[0] == "wait") AdvanceClock(std::stod(arguments[1]));
    } else if (command.name == "save") {
        sample::StoreSetting(arguments[0], std::stoi(arguments[1]));
    } else if (command.name == "deploy") {
        game::DeploymentSettings::Set(arguments[0], command.JoinArguments(1));
    } else if (command.name == "requests") {
        std::string received = ask("requests"), expected = command.JoinArguments();
        if (expected.ends_with(" home")) {
            expected = RemoveHomeRequests(expected.substr(0, expected.size() - 5));
            received = RemoveHomeRequests(std::move(received));
        }
        if (received != expected && !isFaultInjected)
            FailAt(script, command.line, "the requests were: " + received);
    } else if (command.name == "request") {
        Await(command, "a request to " + arguments[0],
              [&] { return ask("request " + arguments[0]) == "yes"; });
    }
}

void TourRunner::TypeAt(glm::vec2 point, const std::string& text) {
    Input::TouchDown(0, point);
    Step();
    Input::TouchUp(0, point);
    Step();
    Input::Press(Key::SelectAll);
    Step();
    Input::Type(text);
    Step();
    Input::Press(Key::Enter);
    Step();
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
    auto last = Clock::now();
    for (double end = Time::UnscaledNow() + seconds; Time::UnscaledNow() < end && Window::PollEvents();) {
        const auto now = Clock::now();
        SuppressAutomaticDialogs();
        StepFrame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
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

void TourRunner::Step() {
    SuppressAutomaticDialogs();
    WaitForWebRequests(20);
    StepFrame(Time::frameLength);
    if (IsFaultInjected()) TapRetry();
}

void TourRunner::Run(double seconds) {
    for (int frames = std::max(1, static_cast<int>(std::lround(seconds / Time::frameLength))); frames > 0;
         --frames)
        Step();
}

void TourRunner::Await(const Command& command, const std::string& what,
                       const std::function<bool()>& condition) {
    for (double end = Time::UnscaledNow() + timeoutSeconds; !condition(); Step()) {
        if (Time::UnscaledNow() < end) continue;
        TakeScreenshot("failed");
        if (IsFaultInjected()) {
            std::cerr << script << ":" << command.line << ": after the fault, timed out waiting for " << what
                      << std::endl;
            throw FaultTimeout();
        }
        FailAt(script, command.line, "timed out waiting for " + what + " (see failed.png)");
    }
}

glm::vec2 TourRunner::AwaitTouchable(const Command& command, const std::string& path) {
    std::optional<glm::vec2> point;
    Await(command, path + " to be touched", [&] { return (point = FindTouchable(path)).has_value(); });
    return *point;
}

std::optional<glm::vec2> TourRunner::FindTouchable(const std::string& path) {
    for (const auto& object : FindActive(path)) {
        const glm::vec2 point = CenterOf(object);
        if (glm::clamp(point, glm::vec2(0), Screen::Size()) != point) continue;  // outside the screen
        Ptr<SceneObject> hit = PointerSystem::FrontmostAt(point);
        if (hit && hit->IsUnder(object.Raw())) return point;
    }
    return std::nullopt;
}

// Touches an object and drags it. The finger then rests for a moment, so a scroll view doesn't keep scrolling
// when the finger is lifted.
void TourRunner::StartDrag(const Command& command) {
    glm::vec2 start = AwaitTouchable(command, command.arguments[0]);
    glm::vec2 offset(std::stof(command.arguments[1]), std::stof(command.arguments[2]));
    Input::TouchDown(0, start);
    Step();
    for (int i = 1; i <= 10; ++i) {
        Input::TouchMove(0, start + offset * (i / 10.0f));
        Step();
    }
    Run(0.3);
    dragPosition = start + offset;
    isDragging = true;
}

// Performs a flick gesture: the finger is lifted while it is still moving, so scroll views keep scrolling.
void TourRunner::Flick(const Command& command) {
    glm::vec2 start = AwaitTouchable(command, command.arguments[0]);
    glm::vec2 offset(std::stof(command.arguments[1]), std::stof(command.arguments[2]));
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

// Checks that client and server agree on the player's currency, items and footballers. Waits up to ten
// seconds for outstanding replies before the tour fails.
void TourRunner::CheckInventory(int line) {
    auto player = game::UserDataManager::Instance();
    std::string clientInventory, serverInventory;
    for (double end = Time::UnscaledNow() + 10; Time::UnscaledNow() < end; Step()) {
        if (!player->UserData || !player->UserPoint) continue;
        serverInventory = ask("inventory " + std::to_string(player->UserData->id));
        clientInventory =
            sample::InventoryText(*player->UserPoint, player->AllUserItemList,
                                  game::UserFootballerManager::Instance()->UserAllFootballerList);
        if (clientInventory == serverInventory) return;
    }
    TakeScreenshot("failed");
    auto sorted = [](const std::string& text) {
        std::istringstream words(text);
        return std::set<std::string>(std::istream_iterator<std::string>(words), {});
    };
    std::string difference;
    const auto clientEntries = sorted(clientInventory), serverEntries = sorted(serverInventory);
    for (const auto& entry : clientEntries)
        if (!serverEntries.contains(entry)) difference += " +" + entry;
    for (const auto& entry : serverEntries)
        if (!clientEntries.contains(entry)) difference += " -" + entry;
    FailAt(script, line, "client (+) and server (-) disagree on what the player owns:" + difference);
}

// Returns true once the server has received the request with the injected fault. If the client process must
// be killed at this point, throws FaultTimeout, which makes Play return End::Kill.
bool TourRunner::IsFaultInjected() {
    if (!fault.number || isFaultInjected) return isFaultInjected;
    isFaultInjected = std::stoi(ask("count")) >= fault.number;
    if (isFaultInjected) retryUntil = Time::UnscaledNow() + 3;
    if (isFaultInjected && fault.kind == "kill" && !wasKilled) throw FaultTimeout();
    return isFaultInjected;
}

// If a dialog offers to retry after the injected fault, taps "retry", as a player would.
void TourRunner::TapRetry() {
    if (isRetrying || Time::UnscaledNow() > retryUntil) return;
    if (!ShowsText("Dialog", game::TextManager::Instance().GetString("COMMON_BUTTON_RETRY"))) return;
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
        Input::TouchDown(spareFinger, *point);
        Run(0.07);
        Input::TouchUp(spareFinger, *point);
        Step();
        return true;
    }
    return false;
}

// Navigates from any screen to the home screen. Repeatedly taps a button such as OK or Next, or presses the
// back key if there is no such button.
void TourRunner::GoHome() {
    const std::string club = "Wayward";  // the name to enter if the player has to found a club first
    const auto& dialogs = game::Dialog::DialogObjects;
    if (!isStarted) World::LoadScene("Title");
    isStarted = true;
    for (double end = Time::UnscaledNow() + 5 * timeoutSeconds; Time::UnscaledNow() < end; Run(0.5)) {
        // If the home screen isn't reached within a minute, the cause may be a server failure that the script
        // simulates. So end all simulated failures.
        if (Time::UnscaledNow() > end - 4 * timeoutSeconds)
            for (const char* command : {"clear", "start", "assets clear", "assets start"})
                ask(std::string("server ") + command);
        if (dialogs.empty() && IsSceneReady("Home")) return;
        if (auto name = FindTouchable("NameInput"); name && TextOf("NameInput") != club) TypeAt(*name, club);
        if (TapFirstAvailable(
                {"SubTutorialHeavyView", "GuestButton", "StartArea", "Skip", "OKButton", "Ok", "Next"}))
            continue;
        if (dialogs.empty() && IsSceneReady("Title")) continue;
        const auto open = dialogs.size();
        Input::Press(Key::Back);
        Run(0.5);
        if (open > 0 && dialogs.size() == open)
            TapFirstAvailable({"Dialog/Button1"});  // this dialog can't be closed with the back key
        if (open > 0 || dialogs.empty()) continue;
        // The back key has opened a dialog: "Save the squad?" or "Quit the game?". Pressing it again answers
        // no. Then confirm that the changes are discarded or, as a new player, recruit the first footballers.
        Input::Press(Key::Back);
        Run(0.5);
        TapFirstAvailable({"Dialog/Button1", "DozenGachaButton"});
    }
    TakeScreenshot("failed");
    FailAt(script, 0, "the home screen can't be reached");
}

void TourRunner::TakeScreenshot(const std::string& name) {
    Renderer::DrawFrame();
    std::string file = screenshotFolder + "/" + name + ".png";
    if (!Renderer::ReadPixels().SavePng(file)) FailAt(script, 0, "can't write " + file);
}

// Fails the tour if any visible text is cut off, or if a text key is displayed because its translation is
// missing.
void TourRunner::CheckTexts(int line) {
    if (!game::GameSceneManager::IsExists()) return;
    static const std::regex key("[A-Z0-9]+(_[A-Z0-9]+)+");
    for (const auto& text : World::FindAll<Text>()) {
        if (!text->IsActiveAndEnabled() || CanvasGroup::OpacityOf(text->Object()) <= 0) continue;
        if (!text->Fits())
            FailAt(script, line, text->Object()->name + " is too small for \"" + text->GetText() + "\"");
        if (std::regex_match(text->GetText(), key))
            FailAt(script, line, text->Object()->name + ": missing text " + text->GetText());
    }
}

// The renderer normally redraws only the regions that have changed. Checks that the current frame is
// identical to a full redraw.
void TourRunner::CompareWithFullRedraw(int line, const std::string& name) {
    Renderer::DrawFrame();  // creates missing mipmaps, which would otherwise make the images differ
    Bitmap partialRedraw = Renderer::ReadPixels();
    Renderer::Invalidate();
    Renderer::DrawFrame();
    Bitmap fullRedraw = Renderer::ReadPixels();
    if (partialRedraw.pixels == fullRedraw.pixels) return;
    partialRedraw.SavePng(screenshotFolder + "/" + name + "-in-parts.png");
    fullRedraw.SavePng(screenshotFolder + "/" + name + "-whole.png");
    FailAt(script, line, "the partial redraw differs from a full one (see " + name + "-whole.png)");
}
