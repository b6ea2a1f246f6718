#pragma once

// Copies all asset bundles of the sample world to the client's device folder, as after a complete download.
// Tours that don't test the download use this to save time.
void InstallAssetBundles();

// Marks all asset bundles as downloaded, even if the device folder contains none.
void MarkDownloadComplete();
