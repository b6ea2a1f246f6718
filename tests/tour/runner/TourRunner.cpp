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
#include "tests/tour/runner/OnScreen.h"
#include "tests/tour/runner/ScreenshotFolder.h"

using namespace engine;

namespace {

// Removes the requests of the home screen. Some of them are sent when it is already visible, so their order
// and number vary. A script writes "home" at the end of its expected requests instead.
std::string WithoutHome(std::string requests) {
    for (std::string request :
         {"user/get_user_footballer_list", "user/get_all_user_team", "user/get_user_item",
          "item/get_new_presentNum", "friend/get_friend_requests", "home/get_home_info",
          "championship/get_season_list", "championship/get_group_match_list", "user/get_user_profile_list",
          "championship/receive_result_reward"})
        for (std::size_t at; (at = requests.rfind(request)) != requests.npos;)
            requests.erase(at ? at - 1 : 0, request.size() + 1);
    return requests;
}

constexpr double timeoutSeconds = 60;  // of each command, in game time

// Returns the file in which `note` stores an object's text. It is in the output folder, so that the next
// device can read it, too.
std::string NoteOf(std::string object) {
    std::ranges::replace(object, '/', '-');
    return screenshotFolder + "/" + object + ".txt";
}

std::string Noted(const std::string& object) {
    std::string text;
    std::getline(std::ifstream(NoteOf(object)), text);
    return text;
}

// Translates a text key, up to the first placeholder. Scripts use keys so that the texts can be reworded. Any
// other text is returned unchanged.
std::string WordsOf(const std::string& text) {
    const auto& texts = game::TextManager::Instance();
    if (!texts.IsKeyCheck(text)) return text;
    const std::string words = texts.GetString(text);
    return words.substr(0, words.find('{'));
}

// Returns true for commands that may precede the start of the client.
bool IsPreparation(const std::string& word) {
    static const std::set<std::string> words{"screen", "language", "server", "downloaded",
                                             "save",   "deploy",   "with"};
    return words.contains(word);
}

}  // namespace

TourRunner::TourRunner(std::string script, std::string folder, Ask ask)
    : script(std::move(script)), ask(std::move(ask)) {
    screenshotFolder = std::move(folder);
    if (const auto faults = InjectedFault::FromEnvironment(); !faults.empty()) fault = faults.front();
}

// If an injected fault keeps the script from continuing, the runner returns to the home screen instead.
// Client and server must then agree on what the player owns.
TourRunner::End TourRunner::Play(const std::vector<Command>& commands, std::size_t& at) {
    isKilled = fault.number && at > commands.size();
    hasFault = fault.number && std::stoi(ask("count")) >= fault.number;  // it may precede a restart
    try {
        const End end = isKilled ? End::Done : PlayScript(commands, at);
        if (end != End::Done || !HasFault()) return end;
    } catch (const StepTimeout&) {
        at = commands.size() + 1;
        if (fault.kind == "kill" && !isKilled) return End::Kill;
    }
    GoHome();
    CheckInventory(0);
    return End::Done;
}

TourRunner::End TourRunner::PlayScript(const std::vector<Command>& commands, std::size_t& at) {
    // `with` applies to the whole tour. After a restart the device is still the same, so earlier `screen` and
    // `language` commands are repeated.
    for (const Command& command : commands)
        if (command.word == "with") AllowGreetings(command);
    for (std::size_t i = 0; i < at; ++i)
        if (commands[i].word == "screen" || commands[i].word == "language") Execute(commands[i]);
    while (at < commands.size()) {
        const Command& command = commands[at++];
        if (command.word == "restart") return command.arguments.empty() ? End::Restart : End::Move;
        if (command.word == "kill") return End::Kill;
        if (command.word == "start") {
            World::LoadScene(command.arguments[0]);
            isStarted = true;
            continue;
        }
        if (command.word == "downloaded") {
            if (command.arguments.empty()) InstallAssetBundles();
            MarkDownloadComplete();
            continue;
        }
        if (!isStarted && command.word == "tools") {
            game::DevTools::Start(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "devtools",
                                  command.arguments.empty() ? "" : command.arguments[0]);
            isStarted = true;
            continue;
        }
        if (!isStarted && !IsPreparation(command.word)) {
            World::LoadScene("Title");
            isStarted = true;
        }
        Execute(command);
    }
    return End::Done;
}

void TourRunner::Execute(const Command& command) {
    const auto& words = command.arguments;
    if (command.word == "screen") {
        Screen::SetSize({std::stof(words[0]), std::stof(words[1])});
    } else if (command.word == "language") {
        device.languageCode = words[0];
    } else if (command.word == "scene") {
        // A screen may still send a request just after it appears, and touches are ignored meanwhile.
        int calmFrames = 0;
        Await(command, "the scene " + words[0],
              [&] { return (calmFrames = IsSceneReady(words[0]) ? calmFrames + 1 : 0) > 10; });
    } else if (command.word == "tap" || command.word == "hold") {
        glm::vec2 point = AwaitTouchable(command, words[0]);
        bool isTwice = command.word == "tap" && words.size() == 2;
        if (words.size() == 3) point += glm::vec2(std::stof(words[1]), std::stof(words[2]));
        const int free = isCarrying ? 1 : 0;
        for (int times = isTwice ? 2 : 1; times > 0; --times) {
            Input::TouchDown(free, point);
            Run(command.word == "hold" ? std::stod(words[1]) : 0.07);
            Input::TouchUp(free, point);
            Step();
        }
    } else if (command.word == "drag" || command.word == "carry") {
        Carry(command);
        if (command.word == "drag") Drop();
    } else if (command.word == "move") {
        finger += glm::vec2(std::stof(words[0]), std::stof(words[1]));
        Input::TouchMove(0, finger);
        Step();
    } else if (command.word == "flick") {
        Flick(command);
    } else if (command.word == "drop") {
        Drop();
    } else if (command.word == "go") {
        auto scene = game::FindEnumValue<game::GameSceneName>(words[0]);
        if (!scene) FailAt(script, command.line, "there is no scene " + words[0]);
        game::GameSceneManager::Instance()->ChangeScene(*scene, nullptr, false, true, false);
    } else if (command.word == "back") {
        Input::Press(Key::Back);
        Step();
    } else if (command.word == "type") {
        TypeAt(AwaitTouchable(command, words[0]), words[1] == "noted" ? Noted(words[2]) : words[1]);
    } else if (command.word == "note") {
        Await(command, words[0], [&] { return !TextOn(words[0]).empty(); });
        std::ofstream(NoteOf(words[0])) << TextOn(words[0]);
    } else if (command.word == "see") {
        if (words.size() > 2 && words[1] == "picture")
            Await(command, "the picture " + words[2] + " in " + words[0],
                  [&] { return ShowsImage(words[0], words[2]); });
        else if (words.size() > 1)
            Await(command, "the text \"" + words.back() + "\" in " + words[0], [&] {
                return ShowsText(words[0], words[1] == "noted" ? Noted(words[2]) : WordsOf(words[1]));
            });
        else
            Await(command, words[0], [&] { return !FindActive(words[0]).empty(); });
    } else if (command.word == "gone") {
        Await(command, "the end of " + words[0], [&] { return FindActive(words[0]).empty(); });
    } else if (command.word == "on") {
        Await(command, words[0] + " to be on",
              [&] { return std::ranges::any_of(FindActive(words[0]), IsOn); });
    } else if (command.word == "agree") {
        CheckInventory(command.line);
    } else if (command.word == "run") {
        Run(std::stod(words[0]));
    } else if (command.word == "film") {
        FilmStrip strip;
        const double every = words.size() > 2 ? std::stod(words[2]) : 0.5;
        for (double left = std::stod(words[1]); left > 0; left -= every) {
            strip.Add();
            Run(every);
        }
        strip.Save(words[0]);
    } else if (command.word == "watch") {
        for (double end = Time::UnscaledNow() + std::stod(words[0]); Time::UnscaledNow() < end;) {
            Step();
            Renderer::DrawFrame();
            CompareWithFullRedraw(command.line, "watched");
        }
    } else if (command.word == "rest") {
        Rest(std::stod(words[0]));
    } else if (command.word == "picture") {
        TakeScreenshot(words[0]);
        CheckTexts(command.line);
        CompareWithFullRedraw(command.line, words[0]);
    } else if (command.word == "server") {
        std::string wrong = ask("server " + command.Rest());
        if (!wrong.empty()) FailAt(script, command.line, wrong);
        if (words[0] == "wait") AdvanceClock(std::stod(words[1]));
    } else if (command.word == "save") {
        sample::StoreSetting(words[0], std::stoi(words[1]));
    } else if (command.word == "deploy") {
        game::DeploymentSettings::Set(words[0], command.Rest(1));
    } else if (command.word == "requests") {
        std::string seen = ask("requests"), expected = command.Rest();
        if (expected.ends_with(" home")) {
            expected = WithoutHome(expected.substr(0, expected.size() - 5));
            seen = WithoutHome(std::move(seen));
        }
        if (seen != expected && !hasFault) FailAt(script, command.line, "the requests were: " + seen);
    } else if (command.word == "request") {
        Await(command, "a request to " + words[0], [&] { return ask("request " + words[0]) == "yes"; });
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

// Advances the client's clock like that of the sample world, as after a device has slept.
void TourRunner::AdvanceClock(double seconds) {
    using game::MenuUtility;
    const auto now = MenuUtility::CurrentTime().AddSeconds(seconds).ToUniversalTime();
    MenuUtility::SyncServerTime(now.ToString() + "Z", 0, {});
}

void TourRunner::AllowGreetings(const Command& command) {
    for (const std::string& greeting : command.arguments) {
        if (greeting != "tutorials" && greeting != "news" && greeting != "bonus")
            FailAt(script, command.line, "with accepts tutorials, news and bonus");
        greetings.insert(greeting);
    }
}

// Runs in real time and presents frames in a window, as the client's main loop does.
void TourRunner::Rest(double seconds) {
    using Clock = std::chrono::steady_clock;
    const std::chrono::duration<double> frame(Time::frameLength);
    auto last = Clock::now();
    for (double end = Time::UnscaledNow() + seconds; Time::UnscaledNow() < end && Window::PollEvents();) {
        const auto now = Clock::now();
        SuppressGreetings();
        StepFrame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        if (Renderer::DrawFrame()) Window::Present();
        PollWebRequestsUntil(now + std::chrono::duration_cast<Clock::duration>(frame));
    }
}

// Suppresses the dialogs that the game opens by itself, unless the script allows them: they would get in the
// way of tours that test something else.
void TourRunner::SuppressGreetings() {
    if (!game::GameManager::IsExists() || !game::TutorialManager::IsExists()) return;
    auto manager = game::GameManager::Instance();
    if (!greetings.contains("news")) manager->IsLogin = false;
    if (!greetings.contains("bonus")) manager->LoginBounsIsGet = true;
    if (greetings.contains("tutorials")) return;
    for (const auto& tutorial : game::EnumMembers<game::TutorialID>())
        if (tutorial.value != static_cast<int>(game::TutorialID::First))  // which founds the club
            game::TutorialManager::Instance()->CurrentTutorialIDs.insert(static_cast<int>(tutorial.value));
}

void TourRunner::Step() {
    SuppressGreetings();
    WaitForWebRequests(20);
    StepFrame(Time::frameLength);
    if (HasFault()) TapRetry();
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
        if (HasFault()) {
            std::cerr << script << ":" << command.line << ": after the fault, timed out waiting for " << what
                      << std::endl;
            throw StepTimeout();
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
        Ptr<SceneObject> hit = PointerSystem::Hit(point);
        if (hit && hit->IsUnder(object.Raw())) return point;
    }
    return std::nullopt;
}

// Drags with a finger that rests before it is lifted, so that a scroll view doesn't continue to scroll.
void TourRunner::Carry(const Command& command) {
    glm::vec2 start = AwaitTouchable(command, command.arguments[0]);
    glm::vec2 offset(std::stof(command.arguments[1]), std::stof(command.arguments[2]));
    Input::TouchDown(0, start);
    Step();
    for (int i = 1; i <= 10; ++i) {
        Input::TouchMove(0, start + offset * (i / 10.0f));
        Step();
    }
    Run(0.3);
    finger = start + offset;
    isCarrying = true;
}

// Flicks with a finger that is lifted while it is still moving.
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

void TourRunner::Drop() {
    Input::TouchUp(0, finger);
    isCarrying = false;
    Step();
}

// Fails the tour unless client and server agree on the player's currency, items and footballers within ten
// seconds.
void TourRunner::CheckInventory(int line) {
    auto player = game::UserDataManager::Instance();
    std::string ours, theirs;
    for (double end = Time::UnscaledNow() + 10; Time::UnscaledNow() < end; Step()) {
        if (!player->UserData || !player->UserPoint) continue;
        theirs = ask("belongings " + std::to_string(player->UserData->id));
        ours = sample::InventoryText(*player->UserPoint, player->AllUserItemList,
                                     game::UserFootballerManager::Instance()->UserAllFootballerList);
        if (ours == theirs) return;
    }
    TakeScreenshot("failed");
    auto sorted = [](const std::string& text) {
        std::istringstream words(text);
        return std::set<std::string>(std::istream_iterator<std::string>(words), {});
    };
    std::string difference;
    const auto here = sorted(ours), there = sorted(theirs);
    for (const auto& word : here)
        if (!there.contains(word)) difference += " +" + word;
    for (const auto& word : there)
        if (!here.contains(word)) difference += " -" + word;
    FailAt(script, line, "client (+) and server (-) disagree on what the player owns:" + difference);
}

// Returns true once the request that fails has reached the server. Throws if the client must be killed at
// that moment.
bool TourRunner::HasFault() {
    if (!fault.number || hasFault) return hasFault;
    hasFault = std::stoi(ask("count")) >= fault.number;
    if (hasFault) retryUntil = Time::UnscaledNow() + 3;
    if (hasFault && fault.kind == "kill" && !isKilled) throw StepTimeout();
    return hasFault;
}

// Taps "retry" in the dialog that reports the injected fault, as a player would.
void TourRunner::TapRetry() {
    if (isRetrying || Time::UnscaledNow() > retryUntil) return;
    if (!ShowsText("Dialog", game::TextManager::Instance().GetString("COMMON_BUTTON_RETRY"))) return;
    isRetrying = true;
    Run(0.5);
    TapOneOf({"Dialog/Button1"});
    Run(0.5);
    isRetrying = false;
}

// Taps the first of the objects that can be touched. Returns false if there is none.
bool TourRunner::TapOneOf(std::initializer_list<const char*> objects) {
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

// Navigates from any screen to the home screen: with a button that continues, if there is one, and otherwise
// with the back key.
void TourRunner::GoHome() {
    const std::string club = "Wayward";  // name of the club if the player has to found one
    const auto& dialogs = game::Dialog::DialogObjects;
    if (!isStarted) World::LoadScene("Title");
    isStarted = true;
    for (double end = Time::UnscaledNow() + 5 * timeoutSeconds; Time::UnscaledNow() < end; Run(0.5)) {
        // After a minute, failures that the script has set are cleared, since some of them never end.
        if (Time::UnscaledNow() > end - 4 * timeoutSeconds)
            for (const char* command : {"clear", "start", "assets clear", "assets start"})
                ask(std::string("server ") + command);
        if (dialogs.empty() && IsSceneReady("Home")) return;
        if (auto name = FindTouchable("NameInput"); name && TextOn("NameInput") != club) TypeAt(*name, club);
        if (TapOneOf({"SubTutorialHeavyView", "GuestButton", "StartArea", "Skip", "OKButton", "Ok", "Next"}))
            continue;
        if (dialogs.empty() && IsSceneReady("Title")) continue;
        const auto open = dialogs.size();
        Input::Press(Key::Back);
        Run(0.5);
        if (open > 0 && dialogs.size() == open) TapOneOf({"Dialog/Button1"});  // ignores the back key
        if (open > 0 || dialogs.empty()) continue;
        // The dialog asks whether to quit, because a first draw can't be left with the back key.
        Input::Press(Key::Back);
        Run(0.5);
        TapOneOf({"DozenGachaButton"});
    }
    TakeScreenshot("failed");
    FailAt(script, 0, "the home screen can't be reached");
}

void TourRunner::TakeScreenshot(const std::string& name) {
    Renderer::DrawFrame();
    std::string file = screenshotFolder + "/" + name + ".png";
    if (!Renderer::ReadPixels().SavePng(file)) FailAt(script, 0, "can't write " + file);
}

// Fails the tour if a visible text is cut off or shows its key because the translation is missing.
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

// Normally only the regions that change are redrawn. The result must be identical to a full redraw.
void TourRunner::CompareWithFullRedraw(int line, const std::string& name) {
    Renderer::DrawFrame();  // creates the mipmaps of new textures
    Bitmap partial = Renderer::ReadPixels();
    Renderer::Invalidate();
    Renderer::DrawFrame();
    Bitmap full = Renderer::ReadPixels();
    if (partial.pixels == full.pixels) return;
    partial.SavePng(screenshotFolder + "/" + name + "-in-parts.png");
    full.SavePng(screenshotFolder + "/" + name + "-whole.png");
    FailAt(script, line, "the partial redraw differs from a full one (see " + name + "-whole.png)");
}
