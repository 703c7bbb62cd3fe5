// The player's settings of sound, which the device remembers. Volumes go from 0 to 1.
#pragma once

struct SoundHelper {
    static float GetSoundVolume();
    static void SetSoundVolume(float volume);
    static float GetBgmVolume();
    static void SetBgmVolume(float volume);

    static bool GetShakeStatus() { return false; }  // nothing vibrates, whatever is stored
    static void SetShakeStatus(bool status);
};
