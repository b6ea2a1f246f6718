#pragma once

// Sets up two teams from the sample tables, for scenes that show a match without a server.
void SetUpLineUps();
