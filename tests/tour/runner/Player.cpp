/*
 * Plays a tour's commands on the client within the same process, by putting in touches and keys
 * and stepping frames until what is expected appears. Play is the way in: PlayScript walks the
 * commands, and Do carries out one. Waiting goes through Step, except in Rest, and Step also finds
 * out whether the mishap has happened. An Astray exception can then unwind the script from within
 * a step, after which Play leads the client home and compares belongings with the server. The
 * caller keeps the position in the script, so a tour can go on after a restart.
 */
#include "tests/tour/runner/Player.h"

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
#include "sample/server/Belongings.h"
#include "tests/tour/runner/DownloadedAssets.h"
#include "tests/tour/runner/FilmStrip.h"
#include "tests/tour/runner/OnScreen.h"
#include "tests/tour/runner/PictureFolder.h"

using namespace engine;

namespace {

// The home screen asks for much, some of it while it is already shown: "home" at the end of an expectation
// stands for all that, in whatever order and however late it came.
std::string WithoutHome(std::string requests) {
    // Each find is erased with the space before it, or the one after it at the very start: "a/b
    // home/get_home_info c/d" becomes "a/b c/d".
    for (std::string request :
         {"user/get_user_footballer_list", "user/get_all_user_team", "user/get_user_item",
          "item/get_new_presentNum", "friend/get_friend_requests", "home/get_home_info",
          "championship/get_season_list", "championship/get_group_match_list", "user/get_user_profile_list",
          "championship/receive_result_reward"})
        for (std::size_t at; (at = requests.rfind(request)) != requests.npos;)
            requests.erase(at ? at - 1 : 0, request.size() + 1);
    return requests;
}

constexpr double patience = 60;  // seconds of game time

// Where it is noted what an object shows: also for another device.
std::string NoteOf(std::string object) {
    std::ranges::replace(object, '/', '-');
    return pictureFolder + "/" + object + ".txt";
}

std::string Noted(const std::string& object) {
    std::string text;
    std::getline(std::ifstream(NoteOf(object)), text);
    return text;
}

// The key of a text stands for its words, up to the first that are filled in: those may be reworded.
std::string WordsOf(const std::string& text) {
    const auto& texts = game::TextManager::Instance();
    if (!texts.IsKeyCheck(text)) return text;
    const std::string words = texts.GetString(text);
    // Without a placeholder, find returns npos and the whole text stays. "Lend {0} balls" is cut
    // to "Lend ", including the space.
    return words.substr(0, words.find('{'));
}

// Commands that set the scene before the client starts.
bool IsPreparation(const std::string& word) {
    // PlayScript doesn't load the title scene for these words, so they can take effect while no
    // scene runs yet. A new command that must work before the start belongs here.
    static const std::set<std::string> words{"screen", "language", "server", "downloaded",
                                             "save",   "deploy",   "with"};
    return words.contains(word);
}

}  // namespace

Player::Player(std::string script, std::string folder, Ask ask)
    : script(std::move(script)), ask(std::move(ask)) {
    pictureFolder = std::move(folder);
    // Only the first mishap is played, even if the environment lists several. Number 0 means none
    // and switches off the handling below.
    if (const auto mishaps = Mishap::FromEnvironment(); !mishaps.empty()) mishap = mishaps.front();
}

// A tour that a mishap has led astray ends at home, with what the server has.
Player::End Player::Play(const std::vector<Command>& commands, std::size_t& at) {
    // A position beyond the end marks a client that the mishap has killed: with 20 commands, a
    // finished script leaves 20, while the handler below leaves 21. The script isn't resumed then,
    // and Play goes straight to GoHome.
    isKilled = mishap.number && at > commands.size();
    hasMishap = mishap.number && std::stoi(ask("count")) >= mishap.number;  // before a restart
    try {
        const End end = isKilled ? End::Done : PlayScript(commands, at);
        // HasMishap is called inside the try because it can throw Astray itself, for a kill that
        // is noticed only after the last command. A script that came through despite its mishap
        // still has to pass GoHome and Agree.
        if (end != End::Done || !HasMishap()) return end;
    } catch (const Astray&) {
        at = commands.size() + 1;
        if (mishap.kind == "kill" && !isKilled) return End::Kill;
    }
    GoHome();
    Agree(0);
    return End::Done;
}

Player::End Player::PlayScript(const std::vector<Command>& commands, std::size_t& at) {
    // These hold for the whole tour, also after restarts; and the device stays the same.
    for (const Command& command : commands)
        if (command.word == "with") LetCome(command);
    for (std::size_t i = 0; i < at; ++i)
        if (commands[i].word == "screen" || commands[i].word == "language") Do(commands[i]);
    while (at < commands.size()) {
        // The position moves on first: whichever End is returned, the next call goes on after this
        // command instead of repeating the restart or kill.
        const Command& command = commands[at++];
        if (command.word == "restart") return command.arguments.empty() ? End::Restart : End::Move;
        if (command.word == "kill") return End::Kill;
        if (command.word == "start") {
            World::LoadScene(command.arguments[0]);
            isStarted = true;
            continue;
        }
        if (command.word == "downloaded") {
            if (command.arguments.empty()) PutAssetsOnDevice();
            EndDownload();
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
        Do(command);
    }
    return End::Done;
}

void Player::Do(const Command& command) {
    const auto& words = command.arguments;
    if (command.word == "screen") {
        Screen::SetSize({std::stof(words[0]), std::stof(words[1])});
    } else if (command.word == "language") {
        device.languageCode = words[0];
    } else if (command.word == "scene") {
        // A screen may still ask for something just after it is shown, which takes a touch away.
        int calmFrames = 0;
        Await(command, "the scene " + words[0],
              [&] { return (calmFrames = IsShown(words[0]) ? calmFrames + 1 : 0) > 10; });
    } else if (command.word == "tap" || command.word == "hold") {
        glm::vec2 point = Touchable(command, words[0]);
        // For a tap, the number of words decides: one is a single tap, two are a double tap
        // whatever the second word says, and three add an offset to the object's middle.
        bool isTwice = command.word == "tap" && words.size() == 2;
        if (words.size() == 3) point += glm::vec2(std::stof(words[1]), std::stof(words[2]));
        // Finger 0 stays down while something is carried, so a tap in the meantime needs another
        // finger.
        const int free = isCarrying ? 1 : 0;
        for (int times = isTwice ? 2 : 1; times > 0; --times) {
            Input::PutDown(free, point);
            Run(command.word == "hold" ? std::stod(words[1]) : 0.07);
            Input::LiftUp(free, point);
            Step();
        }
    } else if (command.word == "drag" || command.word == "carry") {
        Carry(command);
        if (command.word == "drag") Drop();
    } else if (command.word == "move") {
        finger += glm::vec2(std::stof(words[0]), std::stof(words[1]));
        Input::Move(0, finger);
        Step();
    } else if (command.word == "flick") {
        Flick(command);
    } else if (command.word == "drop") {
        Drop();
    } else if (command.word == "go") {
        auto scene = game::FindEnumValue<game::GameSceneName>(words[0]);
        // The scene is dereferenced below, which relies on FailAt not returning.
        if (!scene) FailAt(script, command.line, "there is no scene " + words[0]);
        game::GameSceneManager::Instance()->ChangeScene(*scene, nullptr, false, true, false);
    } else if (command.word == "back") {
        Input::Press(Key::Back);
        Step();
    } else if (command.word == "type") {
        TypeAt(Touchable(command, words[0]), words[1] == "noted" ? Noted(words[2]) : words[1]);
    } else if (command.word == "note") {
        Await(command, words[0], [&] { return !ShownIn(words[0]).empty(); });
        std::ofstream(NoteOf(words[0])) << ShownIn(words[0]);
    } else if (command.word == "see") {
        // An object can be expected with a picture, with a text, with the text noted for another
        // object, or just to be there. "picture" needs a name after it: without one, it is itself
        // the expected text.
        if (words.size() > 2 && words[1] == "picture")
            Await(command, "the picture " + words[2] + " in " + words[0],
                  [&] { return ShowsPicture(words[0], words[2]); });
        else if (words.size() > 1)
            Await(command, "the text \"" + words.back() + "\" in " + words[0],
                  [&] { return Shows(words[0], words[1] == "noted" ? Noted(words[2]) : WordsOf(words[1])); });
        else
            Await(command, words[0], [&] { return !Named(words[0]).empty(); });
    } else if (command.word == "gone") {
        Await(command, "the end of " + words[0], [&] { return Named(words[0]).empty(); });
    } else if (command.word == "on") {
        Await(command, words[0] + " to be on", [&] { return std::ranges::any_of(Named(words[0]), IsOn); });
    } else if (command.word == "agree") {
        Agree(command.line);
    } else if (command.word == "run") {
        Run(std::stod(words[0]));
    } else if (command.word == "film") {
        FilmStrip strip;
        const double every = words.size() > 2 ? std::stod(words[2]) : 0.5;
        // The first frame is taken at once: 2 seconds in steps of 0.5 give 4 frames, at 0, 0.5, 1
        // and 1.5.
        for (double left = std::stod(words[1]); left > 0; left -= every) {
            strip.Add();
            Run(every);
        }
        strip.Save(words[0]);
    } else if (command.word == "watch") {
        for (double end = Time::UnscaledNow() + std::stod(words[0]); Time::UnscaledNow() < end;) {
            Step();
            Renderer::DrawFrame();
            CompareWithWhole(command.line, "watched");
        }
    } else if (command.word == "rest") {
        Rest(std::stod(words[0]));
    } else if (command.word == "picture") {
        TakePicture(words[0]);
        CheckTexts(command.line);
        CompareWithWhole(command.line, words[0]);
    } else if (command.word == "server") {
        // An empty answer means success; any other is reported as the reason for the failure.
        // After "wait", Sleep moves the client's clock by the same number of seconds.
        std::string wrong = ask("server " + command.Rest());
        if (!wrong.empty()) FailAt(script, command.line, wrong);
        if (words[0] == "wait") Sleep(std::stod(words[1]));
    } else if (command.word == "save") {
        sample::KeepSetting(words[0], std::stoi(words[1]));
    } else if (command.word == "deploy") {
        game::DeploymentSettings::Set(words[0], command.Rest(1));
    } else if (command.word == "requests") {
        std::string seen = ask("requests"), expected = command.Rest();
        // The 5 characters are those of " home". Both lists lose the home screen's requests, so
        // the others must still match in order and number. After a mishap nothing is compared, as
        // a retry can repeat requests.
        if (expected.ends_with(" home")) {
            expected = WithoutHome(expected.substr(0, expected.size() - 5));
            seen = WithoutHome(std::move(seen));
        }
        if (seen != expected && !hasMishap) FailAt(script, command.line, "the requests were: " + seen);
    } else if (command.word == "request") {
        Await(command, "a request to " + words[0], [&] { return ask("request " + words[0]) == "yes"; });
    }
}

// The touch gives the field the focus, and selecting everything makes the new text replace the old
// one. The steps in between let the client handle each input in a frame of its own.
void Player::TypeAt(glm::vec2 point, const std::string& text) {
    Input::PutDown(0, point);
    Step();
    Input::LiftUp(0, point);
    Step();
    Input::Press(Key::SelectAll);
    Step();
    Input::Type(text);
    Step();
    Input::Press(Key::Enter);
    Step();
}

// The device's clock has gone on with the world's.
void Player::Sleep(double seconds) {
    using game::MenuUtility;
    const auto now = MenuUtility::CurrentTime().AddSeconds(seconds).ToUniversalTime();
    MenuUtility::FollowServer(now.ToString() + "Z", 0, {});
}

void Player::LetCome(const Command& command) {
    for (const std::string& greeting : command.arguments) {
        if (greeting != "tutorials" && greeting != "news" && greeting != "bonus")
            FailAt(script, command.line, "with knows tutorials, news and bonus");
        greetings.insert(greeting);
    }
}

// In real time and in the window, as the client itself goes on.
void Player::Rest(double seconds) {
    using Clock = std::chrono::steady_clock;
    const std::chrono::duration<double> frame(Time::frameLength);
    auto last = Clock::now();
    // The loop also ends early when TakeEvents returns false. It calls StepFrame and not Step, so
    // a mishap during the rest is noticed only by a later call of HasMishap.
    for (double end = Time::UnscaledNow() + seconds; Time::UnscaledNow() < end && Window::TakeEvents();) {
        const auto now = Clock::now();
        KeepGreetingsAway();
        StepFrame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        if (Renderer::DrawFrame()) Window::Show();
        WorkOnWebRequestsUntil(now + std::chrono::duration_cast<Clock::duration>(frame));
    }
}

// What the game shows unasked would stand in the way of all tours that are about something else.
void Player::KeepGreetingsAway() {
    // Until the client has created both managers, there is nothing to set. Step and Rest call this
    // ahead of the frame, so that the flags are in place when the game looks at them.
    if (!game::GameManager::IsExists() || !game::TutorialManager::IsExists()) return;
    auto manager = game::GameManager::Instance();
    if (!greetings.contains("news")) manager->IsLogin = false;
    if (!greetings.contains("bonus")) manager->LoginBounsIsGet = true;
    if (greetings.contains("tutorials")) return;
    for (const auto& tutorial : game::EnumMembers<game::TutorialID>())
        if (tutorial.value != static_cast<int>(game::TutorialID::First))  // without it there is no club
            game::TutorialManager::Instance()->CurrentTutorialIDs.insert(static_cast<int>(tutorial.value));
}

// Web requests are worked on before the frame, so that it can already show their results. TryAgain
// runs frames itself and so gets back here; isTryingAgain keeps it from nesting. HasMishap can
// throw Astray, so whatever calls Step can be left halfway.
void Player::Step() {
    KeepGreetingsAway();
    WaitForWebRequests(20);
    StepFrame(Time::frameLength);
    if (HasMishap()) TryAgain();
}

void Player::Run(double seconds) {
    for (int frames = std::max(1, static_cast<int>(std::lround(seconds / Time::frameLength))); frames > 0;
         --frames)
        Step();
}

// The condition is checked before each step, so one that already holds costs no frame. After 60
// seconds a past mishap excuses the failure: Astray gives up the script, where otherwise the tour
// fails. Conditions are called over and over and must bear that.
void Player::Await(const Command& command, const std::string& what, const std::function<bool()>& condition) {
    for (double end = Time::UnscaledNow() + patience; !condition(); Step()) {
        if (Time::UnscaledNow() < end) continue;
        TakePicture("failed");
        if (HasMishap()) {
            std::cerr << script << ":" << command.line << ": astray, " << what << " did not come"
                      << std::endl;
            throw Astray();
        }
        FailAt(script, command.line, what + " did not come (see failed.png)");
    }
}

// Await returns once the condition holds, and that last call has set the point, so it isn't empty
// at the end.
glm::vec2 Player::Touchable(const Command& command, const std::string& path) {
    std::optional<glm::vec2> point;
    Await(command, path + " to be touched", [&] { return (point = FindTouchable(path)).has_value(); });
    return *point;
}

// Takes the first object of that path whose middle is on the screen and not covered: what a touch
// there hits must lie under the object. One behind a dialog is passed over, so Touchable goes on
// waiting until the dialog has gone.
std::optional<glm::vec2> Player::FindTouchable(const std::string& path) {
    for (const auto& object : Named(path)) {
        const glm::vec2 point = MiddleOf(object);
        if (glm::clamp(point, glm::vec2(0), Screen::Size()) != point) continue;  // no finger gets there
        Ptr<SceneObject> hit = PointerSystem::Hit(point);
        if (hit && hit->IsUnder(object.Raw())) return point;
    }
    return std::nullopt;
}

// Fingers move over several frames, and rest before they are lifted, so that nothing flies on.
void Player::Carry(const Command& command) {
    glm::vec2 start = Touchable(command, command.arguments[0]);
    glm::vec2 way(std::stof(command.arguments[1]), std::stof(command.arguments[2]));
    Input::PutDown(0, start);
    Step();
    for (int i = 1; i <= 10; ++i) {
        Input::Move(0, start + way * (i / 10.0f));
        Step();
    }
    Run(0.3);
    // "move" and Drop go on from this point with finger 0, which stays down until Drop lifts it.
    finger = start + way;
    isCarrying = true;
}

// Three frames of a finger that leaves the screen while it still moves.
void Player::Flick(const Command& command) {
    glm::vec2 start = Touchable(command, command.arguments[0]);
    glm::vec2 way(std::stof(command.arguments[1]), std::stof(command.arguments[2]));
    Input::PutDown(0, start);
    for (float share : {0.3f, 0.65f, 1.0f}) {
        Step();
        Input::Move(0, start + way * share);
    }
    // No step comes between the last move and this, because a frame at rest would take away the
    // speed.
    Input::LiftUp(0, start + way);
    Step();
}

void Player::Drop() {
    Input::LiftUp(0, finger);
    isCarrying = false;
    Step();
}

// What the client believes to own is what the server has.
void Player::Agree(int line) {
    auto player = game::UserDataManager::Instance();
    std::string ours, theirs;
    // Compares again for up to 10 seconds, since replies may still be under way. Until the user
    // data is there, no id is known to ask the server for.
    for (double end = Time::UnscaledNow() + 10; Time::UnscaledNow() < end; Step()) {
        if (!player->UserData || !player->UserPoint) continue;
        theirs = ask("belongings " + std::to_string(player->UserData->id));
        ours = sample::Belongings(*player->UserPoint, player->AllUserItemList,
                                  game::UserFootballerManager::Instance()->UserAllFootballerList);
        if (ours == theirs) return;
    }
    TakePicture("failed");
    auto sorted = [](const std::string& text) {
        std::istringstream words(text);
        return std::set<std::string>(std::istream_iterator<std::string>(words), {});
    };
    std::string difference;
    // A plus marks what only the client has, a minus what only the server has: "a:1 b:2" here and
    // "a:1 b:3" there give " +b:2 -b:3".
    const auto here = sorted(ours), there = sorted(theirs);
    for (const auto& word : here)
        if (!there.contains(word)) difference += " +" + word;
    for (const auto& word : there)
        if (!here.contains(word)) difference += " -" + word;
    FailAt(script, line, "client and server don't agree about what he owns:" + difference);
}

// Once the request has been seen that doesn't end well.
bool Player::HasMishap() {
    // Once true, the result stays true and the server isn't asked again. With "lose 12", it turns
    // true as soon as the server has counted 12 requests.
    if (!mishap.number || hasMishap) return hasMishap;
    hasMishap = std::stoi(ask("count")) >= mishap.number;
    if (hasMishap) told = Time::UnscaledNow() + 3;
    // This throws just once: hasMishap is set by now, so later calls return at the top. After the
    // kill, isKilled keeps the next run from ending the same way.
    if (hasMishap && mishap.kind == "kill" && !isKilled) throw Astray();
    return hasMishap;
}

// As players do who are told that the connection was lost.
void Player::TryAgain() {
    // The retry is tapped only within 3 seconds after the mishap was noticed; a dialog that comes
    // later is left to the script.
    if (isTryingAgain || Time::UnscaledNow() > told) return;
    if (!Shows("Dialog", game::TextManager::Instance().GetString("COMMON_BUTTON_RETRY"))) return;
    isTryingAgain = true;
    Run(0.5);
    TapOneOf({"Dialog/Button1"});
    Run(0.5);
    isTryingAgain = false;
}

// The first of these that can be touched now.
bool Player::TapOneOf(std::initializer_list<const char*> objects) {
    // The order of the names is their priority. TryAgain can get here from a step in the middle of
    // a Carry, so fingers 0 and 1 may be in use.
    for (const char* object : objects) {
        const auto point = FindTouchable(object);
        if (!point) continue;
        constexpr int another = 2;  // finger than that of the script
        Input::PutDown(another, *point);
        Run(0.07);
        Input::LiftUp(another, *point);
        Step();
        return true;
    }
    return false;
}

// Wherever he is: by what leads on, else back.
void Player::GoHome() {
    const std::string club = "Wayward";  // where he has to found one
    const auto& dialogs = game::Dialog::DialogObjects;
    if (!isStarted) World::LoadScene("Title");
    isStarted = true;
    for (double end = Time::UnscaledNow() + 5 * patience; Time::UnscaledNow() < end; Run(0.5)) {
        // The search lasts 300 seconds, and this holds after the first 60. Until then the client
        // has to cope with the server as the script left it.
        if (Time::UnscaledNow() > end - 4 * patience)  // what the script has broken would last for ever
            for (const char* command : {"clear", "start", "assets clear", "assets start"})
                ask(std::string("server ") + command);
        if (dialogs.empty() && IsShown("Home")) return;
        if (auto name = FindTouchable("NameInput"); name && ShownIn("NameInput") != club) TypeAt(*name, club);
        if (TapOneOf({"SubTutorialHeavyView", "GuestButton", "StartArea", "Skip", "OKButton", "Ok", "Next"}))
            continue;
        if (dialogs.empty() && IsShown("Title")) continue;
        const auto open = dialogs.size();
        Input::Press(Key::Back);
        Run(0.5);
        if (open > 0 && dialogs.size() == open) TapOneOf({"Dialog/Button1"});  // the key does nothing there
        // What remains is the case that no dialog was open before the key and one is now.
        // Otherwise the next round looks at the screen afresh.
        if (open > 0 || dialogs.empty()) continue;
        Input::Press(Key::Back);  // it has asked whether to quit: nothing leads back from a first draw
        Run(0.5);
        TapOneOf({"DozenGachaButton"});
    }
    TakePicture("failed");
    FailAt(script, 0, "no way leads home any more");
}

void Player::TakePicture(const std::string& name) {
    Renderer::DrawFrame();
    std::string file = pictureFolder + "/" + name + ".png";
    if (!Renderer::TakePicture().SavePng(file)) FailAt(script, 0, "can't write " + file);
}

// In every language a text of the game is there, with room for all its words.
void Player::CheckTexts(int line) {
    if (!game::GameSceneManager::IsExists()) return;
    // Keys are recognised by their form: COMMON_BUTTON_RETRY matches, but OK doesn't, since at
    // least one underscore is needed.
    static const std::regex key("[A-Z0-9]+(_[A-Z0-9]+)+");
    for (const auto& text : World::FindAll<Text>()) {
        if (!text->IsActiveAndEnabled() || CanvasGroup::OpacityOf(text->Object()) <= 0) continue;
        if (!text->Fits())
            FailAt(script, line, text->Object()->name + " has no room for \"" + text->GetText() + "\"");
        if (std::regex_match(text->GetText(), key))
            FailAt(script, line, text->Object()->name + ": there is no text " + text->GetText());
    }
}

// Only what changes is drawn: the result must be that of drawing all.
void Player::CompareWithWhole(int line, const std::string& name) {
    Renderer::DrawFrame();  // new pictures now have their smaller copies
    Picture inParts = Renderer::TakePicture();
    // After this, the next frame is drawn from nothing. No step lies between the two pictures, so
    // the game's state is the same and even one differing pixel comes from the drawing.
    Renderer::Forget();
    Renderer::DrawFrame();
    Picture whole = Renderer::TakePicture();
    if (inParts.pixels == whole.pixels) return;
    inParts.SavePng(pictureFolder + "/" + name + "-in-parts.png");
    whole.SavePng(pictureFolder + "/" + name + "-whole.png");
    FailAt(script, line, "what was drawn in parts differs from the whole (see " + name + "-whole.png)");
}
