#pragma once

// Puts every asset bundle of the sample world on this device, as after a complete download, so that a tour of
// a later screen needn't wait for one.
void PutAssetsOnDevice();

// The device takes its download for complete, whatever it has.
void EndDownload();
