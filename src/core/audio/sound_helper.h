// The player's sound settings, saved on the device. Volumes range from 0 to 1.
#pragma once

struct SoundHelper {
    static float GetSoundVolume();
    static void SetSoundVolume(float volume);
    static float GetBgmVolume();
    static void SetBgmVolume(float volume);

    static bool GetShakeStatus() { return false; }  // always off; the saved value is ignored
    static void SetShakeStatus(bool status);
};
