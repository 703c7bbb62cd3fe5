// The player's sound settings, saved on the device. Volumes range from 0 to 1.
#pragma once

struct SoundHelper {
    static float GetSoundVolume();
    static void SetSoundVolume(float volume);
    static float GetBgmVolume();
    static void SetBgmVolume(float volume);

    // Return and save the player's setting for vibration. The game does not support vibration, so
    // GetShakeStatus() always returns false.
    static bool GetShakeStatus() { return false; }
    static void SetShakeStatus(bool status);
};
