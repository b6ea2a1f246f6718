#pragma once
#include <map>
#include <string>
#include <vector>

#include "sample/tools/Table.h"

namespace sample {

// Checks the values of all tables that refer to rows of other tables or to texts, and all dates. Without
// these checks, a typo would only show as an empty place in the game. Returns the errors, each with file and
// line. `tables` contains the tables by name, including m_text.
std::vector<std::string> CheckTables(const std::map<std::string, Table>& tables);

}  // namespace sample
