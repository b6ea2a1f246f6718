// Parses the longest reply of the game server: all footballers of a large club.
#include <benchmark/benchmark.h>

#include <boost/json.hpp>

#include "game/net/FootballerMessages.h"
#include "game/net/JsonUtility.h"

using namespace game;

namespace {

using Reply = MessageUserGetUserFootballerList::MessageReceiveData;

std::string ReplyText(int count) {
    using F = UserFootballer;
    Reply reply{.footballers = Empty};
    for (int i = 0; i < count; ++i) {
        UserFootballer footballer{.id = 100000 + i, .footballer_id = 10000 + i, .user_id = 4711, .level = 25};
        footballer.get_dt = "2026-01-02 03:04:05";
        footballer.stamina_recovery_dt = "2026-01-02 03:04:05";
        footballer.stamina = 100;
        footballer.max_stamina = 100;
        for (auto ability : {&F::pas_base, &F::dri_base, &F::sho_base, &F::cut_base, &F::tkl_base,
                             &F::blk_base, &F::vsn_base, &F::men_base})
            footballer.*ability = 64 + i % 30;
        for (auto ability :
             {&F::sav_base, &F::rsh_base, &F::sep_base, &F::jdg_base, &F::rea_base, &F::fed_base})
            footballer.*ability = 10;
        footballer.pas_point = 3;
        footballer.men_point = 3;
        reply.footballers.push_back(Clone(footballer));
    }
    return boost::json::serialize(JsonUtility::ToJson(reply));
}

// Only parses the JSON text. The result is the baseline for ReadReply.
void ParseReply(benchmark::State& state) {
    std::string text = ReplyText(state.range(0));
    for (auto _ : state) benchmark::DoNotOptimize(boost::json::parse(text));
}
BENCHMARK(ParseReply)->Arg(1000)->Unit(benchmark::kMicrosecond);

// Parses the JSON text and fills the fields of the reply. Should take at most twice as long as ParseReply.
void ReadReply(benchmark::State& state) {
    std::string text = ReplyText(state.range(0));
    for (auto _ : state) {
        Reply reply;
        if (!JsonUtility::JsonToObject(boost::json::parse(text), reply))
            state.SkipWithError("the reply can't be parsed");
        benchmark::DoNotOptimize(reply);
    }
}
BENCHMARK(ReadReply)->Arg(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
