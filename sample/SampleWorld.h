#pragma once
#include <memory>
#include <string>

namespace sample {

// A complete world on one machine: a game server and an asset host on free ports of the loopback address.
// Both run on their own threads until this object is destroyed.
class SampleWorld {
public:
    // Loads the world from the file, if it exists, and saves it there. Without a file name, the world is new
    // and isn't saved.
    explicit SampleWorld(const std::string& saveFile = "");
    ~SampleWorld();

    bool IsNew() const;  // no device has a club here

    // The deployment settings that connect a client to this world, as the text of a settings file.
    std::string Settings() const;

    // Runs a command of a tour or a developer. Returns an error message, or an empty string on success.
    // "help" returns a summary of the commands.
    //
    // Failures. PATH is a request ("user/login"), or * for all. "once" after one of the first five commands
    // limits it to the next request, "once 3" to the third from now on.
    //   answer PATH CODE       the reply has this result code and no record
    //   fail PATH              the reply has HTTP status 500
    //   drop PATH              the connection ends before the request is handled
    //   lose PATH              the request is handled, but its reply is lost
    //   delay PATH SECONDS     the reply is delayed
    //   maintenance [off]      all requests are refused because of maintenance
    //   update [off]           the client is told that it is out of date
    //   ban LEVEL              1 and 2 show a warning at login, 3 suspends the account, 4 closes it; 0 ends
    //                          the ban
    //   clear                  ends all of the above
    //   stop, start            the game server refuses connections until it is started again
    //   assets stop, start     the same for the asset host
    //   assets delay SECONDS   its replies are delayed
    //   assets refuse, lack    it replies with HTTP status 503, or with 404 as if files were missing
    //   assets cut             its replies are cut off in the middle
    //   assets clear           ends delay, refuse, lack and cut
    //
    // Devices and sessions
    //   know                   a device without a club gets one that has already played for a season
    //   forget                 removes the link between all devices and their clubs
    //   logout                 ends all sessions
    //   elsewhere PATH BODY    sends a request from another device of the player; the current session
    //                          continues
    //   away DAYS              sets the player's last login to that many days ago: the next one brings a
    //                          bonus, and daily missions and offers start again
    //   wait SECONDS           advances the clock of the server and the client, as if the device had slept
    //
    // The player's club
    //   have ITEM COUNT        sets how many of an item the club owns. ITEM can also be "vitality", "level",
    //                          "places" (size of the roster) or "extensions" (of the roster)
    //   present item|footballer NUMBER COUNT [SECONDS]   adds a present, which can expire after some seconds
    //   challenge won          the club has won all ordinary matches of the challenge mode
    //   friends                other clubs answer pending friend requests at once, and one sends a request
    //   match EVENT … GOALS-GOALS seed NUMBER   sets events, result and random seed of the next match: see
    //                          MatchOverrides
    //   recruit ID …           the next draws yield these footballers and items
    //
    // Seasons and offers
    //   season STEP            the championship has just reached this row of m_championship_sequence.
    //                          Options: "start" or "progress", the state of the step; a number, the minutes
    //                          until the next step; "forfeit", the opponent didn't appear for the club's
    //                          latest match; "byes", some clubs skip the first round of the cup
    //   season next            the next season has just begun
    //   season leave           the club has never taken part in a season
    //   season none            there has never been a season, until another of these commands starts one
    //   recruit end SECONDS    all recruit campaigns end then; 0: they have ended, but are still listed
    //   recruit none           there are no recruit campaigns
    //   sale SECONDS           the shop's daily offers end then, and so does the bonus on coin packs
    //   raise TABLE            a master table gets a new version. For m_assetbundle_version_android, a patch
    //                          with one bundle is added
    //
    // seed NUMBER              seeds the random number generator, so that everything after it is repeatable
    std::string Command(const std::string& words);

    // Returns true if the game server has received a request to this path ("user/login") since the last
    // successful TakeRequest or the last TakeRequests.
    bool TakeRequest(const std::string& path);
    std::string TakeRequests();  // the paths of all requests since then, in order, separated by spaces

    int CountRequests();  // total number of requests

    // Lists what the club with this user id owns, as described in server/InventoryText.h.
    std::string InventoryOf(int userId);

    // Logs every request from now on, as one line of JSON each: address, headers and body as received, and
    // the reply.
    void RecordTo(const std::string& file);

private:
    struct Servers;
    std::unique_ptr<Servers> servers;
};

}  // namespace sample
