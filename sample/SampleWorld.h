#pragma once
#include <memory>
#include <string>

namespace sample {

// A world to play in on one machine: the game server and the asset host on the loopback address, on free
// ports, with state that changes. They answer on threads of their own until this object ends.
class SampleWorld {
public:
    // The world goes on from the file and is kept there; without a name it begins anew and is forgotten.
    explicit SampleWorld(const std::string& saveFile = "");
    ~SampleWorld();

    bool IsNew() const;  // nobody has ever played here

    // The deployment settings that lead a client here, as the text of their file.
    std::string Settings() const;

    // What a tour or a developer tells the servers. PATH is a request ("user/login") or * for all; "once"
    // behind the first five lets them hold for one request only, "once 3" for the third from now on.
    //
    //   answer PATH CODE       the reply has this result code and no record
    //   fail PATH              HTTP status 500
    //   drop PATH              the connection ends without a reply
    //   lose PATH              the request is carried out, but its reply is lost
    //   delay PATH SECONDS     the reply comes later
    //   clear                  ends all of these, maintenance, update and ban
    //   stop, start            the game server refuses connections until it starts again
    //   know                   every device is known: one without a club gets that of a player who has
    //                          been here for a season
    //   forget                 no device is known any more
    //   logout                 all sessions end
    //   raise TABLE            a master table has a new version; that of the asset table
    //                          (m_assetbundle_version_android) brings a patch with one bundle
    //   season STEP            the championship has reached this step just now (m_championship_sequence).
    //                          Behind it: "start" or "progress", how far the step has gone; a number, the
    //                          minutes until the next one; "forfeit", the opponent didn't come to the
    //                          club's latest match; "byes", some of the tournament needn't play at first
    //   season next            the next season has just begun
    //   season leave           the player's club has never been in a season
    //   season none            there has never been any, until one of these begins
    //   challenge won          the player's club has won all of its ordinary matches
    //   match EVENT … GOALS-GOALS seed NUMBER   what the next match brings: see MatchWishes
    //   recruit ID …           the next draws bring these footballers and items
    //   recruit end SECONDS    all recruit campaigns end then, or have ended and are still there
    //   recruit none           there is none any more
    //   away DAYS              the player was last here so many days ago: his next login brings a bonus, and
    //                          the missions and offers of a day begin anew
    //   friends                other clubs answer the player's requests at once, and one asks him
    //   have ITEM COUNT        the player's club has so many of it from now on, also of "vitality",
    //                          "level", "places" for footballers and "extensions" of them
    //   elsewhere PATH BODY    another device of the player sends this request; the session here goes on
    //   present item|footballer NUMBER COUNT [SECONDS]   lies in his present box, perhaps only for so long
    //   sale SECONDS           what the shop sells for a day ends so soon, and what packs of coins add
    //   maintenance [off]      every request is answered by maintenance
    //   update [off]           this client is too old
    //   ban LEVEL              1 and 2 warn at the login, 3 pauses the account, 4 ends it, 0 lifts all that
    //   assets stop, start     the asset host refuses connections until it starts again
    //   assets delay SECONDS   its replies come later
    //   assets refuse, lack    it answers with an error; it has none of what it is asked for
    //   assets cut             its replies end in the middle
    //   assets clear           ends these four
    //   luck NUMBER            from here on chance decides as it always does after this number
    //   wait SECONDS           the clock is put forward, also the client's, as if its device had slept
    //
    // Empty when it was understood, otherwise what is wrong; "help" answers with this list.
    std::string Command(const std::string& words);

    // Whether the game server has seen a request to this path ("user/login") that was not yet asked about;
    // earlier ones count as asked about too.
    bool TakeRequest(const std::string& path);
    std::string TakeRequests();  // all those, in their order, with blanks between

    // How many requests it has seen at all.
    int CountRequests();

    // What the club of that number owns: see server/Belongings.h.
    std::string BelongingsOf(int userId);

    // Writes a line for each request from now on: address, headers and body as they came, and the reply.
    void RecordTo(const std::string& file);

private:
    struct Servers;
    std::unique_ptr<Servers> servers;
};

}  // namespace sample
