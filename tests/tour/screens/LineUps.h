#pragma once

// Sets up two teams with footballers from the sample tables, for test scenes that display a match without a
// server.
void SetUpLineUps();
