#pragma once
#include <memory>
#include <string>

namespace sample {

// A game server and an asset host for a client on the same machine, on free ports of the loopback address.
// Both servers run on their own threads until this object is destroyed.
class SampleWorld {
public:
    // Loads the world from `saveFile`, if that file exists, and saves all changes there. Without a file name,
    // the world is new and isn't saved.
    explicit SampleWorld(const std::string& saveFile = "");
    ~SampleWorld();

    bool IsNew() const;  // true if no device has a club in this world

    // Returns the deployment settings that connect a client to this world, in JSON.
    std::string Settings() const;

    // Runs a command that changes the world or simulates a failure, for tests and developers. Returns an
    // error message, or an empty string on success. "help" returns a list of all commands.
    //
    // Failures. PATH is the path of a request ("user/login"), or * for all requests. The first five commands
    // can end with "once", which limits them to the next request, or "once 3", which limits them to the third
    // request from now on.
    //   answer PATH CODE       the reply has this result code and contains no data
    //   fail PATH              the reply has HTTP status 500
    //   drop PATH              the connection is closed without handling the request
    //   lose PATH              the request is handled, but its reply is lost
    //   delay PATH SECONDS     the reply is delayed
    //   maintenance [off]      all requests are refused because of maintenance
    //   update [off]           the server reports that the client is out of date
    //   ban LEVEL              1 and 2 show a warning at login, 3 suspends the account, 4 closes it; 0 ends
    //                          the ban
    //   clear                  ends all of the above
    //   stop, start            the game server refuses connections until it is started again
    //   assets stop, start     the asset host refuses connections until it is started again
    //   assets delay SECONDS   the replies from the asset host are delayed
    //   assets refuse, lack    the asset host replies to every request with HTTP status 503 (refuse) or 404
    //                          (lack)
    //   assets cut             the asset host closes the connection after sending half of each file
    //   assets clear           ends assets delay, refuse, lack and cut
    //
    // Devices and sessions
    //   know                   at login, a device without a club gets one that has already played a season
    //   forget                 unlinks all devices from their clubs. The clubs themselves remain
    //   logout                 ends all sessions
    //   elsewhere PATH BODY    handles a request as if the player had sent it from another device. The
    //                          current session continues
    //   away DAYS              sets the player's last login to that many days ago. The next login then
    //                          grants a bonus, and daily missions and offers are reset
    //   wait SECONDS           advances the clock of the server and the client, as if the device had been on
    //                          standby
    //
    // The player's club
    //   have ITEM COUNT        sets how many of an item the club owns. ITEM can also be "vitality", "level",
    //                          "places" (maximum number of footballers) or "extensions" (how often the
    //                          player has increased that maximum)
    //   present item|footballer NUMBER COUNT [SECONDS]   adds a present, which can expire after some seconds
    //   present item|footballer NUMBER COUNT times N     adds N presents
    //   challenge won          wins all matches in challenge mode, except in special stages
    //   friends                other clubs immediately answer pending friend requests, and one of them sends
    //                          the player a request
    //   match EVENT … GOALS-GOALS seed NUMBER   sets the events, the result and the random seed of the next
    //                          match, as described in server/MatchOverrides.h
    //   recruit ID …           the player's next recruitments yield these footballers and items
    //
    // Seasons and offers
    //   season STEP            moves the championship to the start of this row of m_championship_sequence.
    //                          Options: "start" or "progress" (state of the step), a number (minutes until
    //                          the next step), "forfeit" (the opponent has forfeited the club's latest
    //                          match), "byes" (some clubs skip the first round of the cup)
    //   season next            starts the next season
    //   season fixed           all championship matches from now on get results that don't depend on the
    //                          simulation, so tests don't have to be adapted to each change of it
    //   season leave           removes the club from all seasons, as if it had never taken part in one
    //   season none            removes all seasons until the next "season" command
    //   recruit end SECONDS    all recruitment campaigns end after this time. 0: they have ended, but are
    //                          still listed
    //   recruit none           removes all recruitment campaigns
    //   sale SECONDS           the shop's daily offers and the bonus on coin packs end after this time
    //   raise TABLE            gives a master table a new version. A new version of
    //                          m_assetbundle_version_android contains an additional patch with one bundle
    //
    // seed NUMBER              seeds the random number generator, so everything after it is repeatable
    std::string Command(const std::string& line);

    // Clears the game server's list of received requests if it contains `path`, for example "user/login".
    // Returns true if so.
    bool ClearRequestsIfReceived(const std::string& path);
    // Returns the game server's list of received requests, as paths separated by spaces, and clears it.
    std::string TakeRequests();

    int CountRequests();  // total number of requests that the game server has received

    // Lists what the club with this user id owns, as described in server/InventoryText.h.
    std::string InventoryOf(int userId);

    // Logs all further requests to `file`, one JSON object per line, with the address, headers, body and
    // reply.
    void RecordTo(const std::string& file);

private:
    struct Servers;
    std::unique_ptr<Servers> servers;
};

}  // namespace sample
