#pragma once

// Copies all asset bundles of the sample world to this device, as after a complete download. Tours of later
// screens then needn't wait for one.
void InstallAssetBundles();

// Marks the first download as complete, whichever bundles are on the device.
void MarkDownloadComplete();
