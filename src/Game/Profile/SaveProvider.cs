using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Profile;

/// <summary>Keeps what the player has reached and chosen; so far only the switches.</summary>
public sealed class SaveProvider : IInitializableSystem
{
    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    public string SystemName => "SaveProvider";

    public bool IsInitialized { get; private set; }

    public static bool IsSoundOn() => Preferences.GetInt("PlaySound", 1) != 0;

    public static bool IsMusicOn() => Preferences.GetInt("PlayMusic", 1) != 0;

    public static void SetSoundOn(bool on) => Preferences.SetInt("PlaySound", on ? 1 : 0);

    public static void SetMusicOn(bool on) => Preferences.SetInt("PlayMusic", on ? 1 : 0);

    /// <summary>Some frames from now, together with whatever else changes until then.</summary>
    public static void Save(bool withCloud) { }

    public static void SaveNow() => Preferences.Flush();

    public void Initialize() => IsInitialized = true;
}
