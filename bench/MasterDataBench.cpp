#include <benchmark/benchmark.h>

#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/masterdata/frame/MasterTables.h"
#include "generated/masterdata/m_footballer_generated.h"
#include "sample/tables/MasterTables.h"

using namespace game;

namespace {

using Bytes = std::vector<std::uint8_t>;

constexpr int firstFootballerId = 10000;

Bytes FootballerTable(int count) {
    flatbuffers::FlatBufferBuilder builder;
    std::vector<flatbuffers::Offset<MasterData::FootballerServer>> rows;
    for (int i = 0; i < count; i++) {
        const std::string number = std::to_string(i % 900);
        rows.push_back(MasterData::CreateFootballerServerDirect(
            builder, firstFootballerId + i, i % 900, "CLUB_NAME_01", 9, nullptr, nullptr, 0, 3, i, 15, 2,
            1011, 1031, 2011, 0, 3, 1, 200, nullptr, number.c_str(), number.c_str(),
            "icon/footballer/footballer_0001.png"));
    }
    builder.Finish(MasterData::CreateFootballersServerDirect(builder, &rows));
    return {builder.GetBufferPointer(), builder.GetBufferPointer() + builder.GetSize()};
}

// The baseline for LoadFootballers: only runs the FlatBuffers verifier on the table.
void VerifyFootballers(benchmark::State& state) {
    Bytes table = FootballerTable(state.range(0));
    for (auto _ : state) {
        flatbuffers::Verifier verifier(table.data(), table.size());
        benchmark::DoNotOptimize(verifier.VerifyBuffer<MasterData::FootballersServer>(nullptr));
    }
}
BENCHMARK(VerifyFootballers)->Arg(10000)->Unit(benchmark::kMicrosecond);

// Loads a table of footballers. Limit: twice the time of VerifyFootballers.
void LoadFootballers(benchmark::State& state) {
    Bytes table = FootballerTable(state.range(0));
    for (auto _ : state) DatabaseManager::Instance()->LoadMasterDataFromBinary(table, "m_footballer");
}
BENCHMARK(LoadFootballers)->Arg(10000)->Unit(benchmark::kMicrosecond);

// Looks up a row by its ID. Limit: 1 µs, for any number of rows.
void GetFootballer(benchmark::State& state) {
    const int count = state.range(0);
    DatabaseManager::Instance()->LoadMasterDataFromBinary(FootballerTable(count), "m_footballer");
    int row = 0;
    for (auto _ : state) {
        row = (row + 7919) % count;  // visits all rows in a scattered order, because 7919 is a prime number
        benchmark::DoNotOptimize(FootballerDatabase::Get(firstFootballerId + row));
    }
}
BENCHMARK(GetFootballer)->Arg(100)->Arg(10000)->Arg(100000);

// Loads all tables of the sample world from their decrypted bytes. Limit: 50 ms.
void LoadSampleTables(benchmark::State& state) {
    std::vector<std::pair<std::string, Bytes>> tables;
    for (const auto& table : sample::MasterTables::All())
        tables.emplace_back(table.name, sample::MasterTables::Read(table.name));
    for (auto _ : state)
        for (const auto& [name, bytes] : tables)
            DatabaseManager::Instance()->LoadMasterDataFromBinary(bytes, name);
}
BENCHMARK(LoadSampleTables)->Unit(benchmark::kMillisecond);

}  // namespace
