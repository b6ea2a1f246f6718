#pragma once

// Copies all asset bundles of the sample world to the client's device folder, as after a complete download.
// Tours that don't test the download use this to save time.
void InstallAssetBundles();

// Marks the first download as complete, regardless of which bundles are in the device folder.
void MarkDownloadComplete();
