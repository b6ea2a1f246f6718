#pragma once
#include <cstddef>

#include "flatbuffers/flatbuffers.h"
#include "game/masterdata/frame/MasterRows.h"

namespace game {

// What the generated MasterTables.cpp offers: each table's name and the check of its two copies, key-only
// and full. Only the deserializer and the facades' own rules need this header.
struct MasterTableType {
    const char* name;
    bool (*verify[2])(flatbuffers::Verifier&);  // by DatabaseEnum::GetFromType
};
extern const MasterTableType masterTableTypes[];
extern const std::size_t masterTableCount;

template <class Root>
bool Verify(flatbuffers::Verifier& verifier) {
    return verifier.VerifyBuffer<Root>(nullptr);
}

// A row as its table's view: for (auto row : *Table().GetIntAllServerList()) …
// As<MasterData::CountryServer>(row).Id()
template <class View>
const View& As(MasterRows::Row row) {
    return reinterpret_cast<const View&>(*row);
}

// Columns into the fields of a record.
inline void Take(int& field, int column) { field = column; }
inline void Take(float& field, float column) { field = column; }
inline void Take(bool& field, bool column) { field = column; }
inline void Take(MasterText& field, const flatbuffers::String* column) {
    field = column ? MasterText(column->string_view()) : MasterText();
}

}  // namespace game
