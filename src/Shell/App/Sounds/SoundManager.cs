using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Sound;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Plays sounds and music by name. Sounds played with an owner can be changed or stopped later. A scene change stops all sounds, and all
/// music not marked to continue. Methods return null if there is nothing to play, which callers can ignore. All playback is logged with
/// start times, so that tools/SoundLab can compare it with a recording.
/// </summary>
public static class SoundManager
{
    /// <summary>Distance from the centre of the view within which sounds play at full volume, in world units.</summary>
    private const float NearDistance = 0.5f;

    /// <summary>Distance from the centre of the view at which sounds become inaudible, in world units.</summary>
    private const float FarDistance = 25;

    /// <summary>Stereo pan of sounds at the edge of the view, from 0 (centre) to 1 (one speaker only).</summary>
    private const float MaxPan = 0.7f;

    /// <summary>Fade-out speed when music is stopped, in volume per second. Full volume is 1.</summary>
    private const float MusicFadeRate = 2;

    static SoundManager() => SceneLoader.SceneUnloading += StopAll;

    /// <summary>
    /// Raised when the sounds have loaded, and when the player turns them on. Subscribers should start their looping sounds.
    /// </summary>
    public static event Action? SoundsEnabled;

    /// <summary>
    /// Raised when music has loaded, is turned on, or resumes after being suspended. Subscribers should start their music.
    /// </summary>
    public static event Action? MusicEnabled;

    /// <summary>Raised whenever the game requests a sound, even if sounds are turned off. Passes the name and position of the sound.</summary>
    public static event Action<string, Vector3?>? Requested;

    public static bool SoundsOn => IsReady && SaveProvider.IsSoundOn();

    public static bool MusicOn => IsReady && SaveProvider.IsMusicOn();

    private static bool IsReady => SoundsMap.Exists && SoundsMap.I.IsReady;

    private static SoundsMap Map => SoundsMap.I;

    public static void SetSoundEnabled(bool on)
    {
        if (on == SoundsOn) return;
        SaveProvider.SetSoundOn(on);
        if (on)
        {
            SoundsEnabled.Raise();
            return;
        }

        StopSounds();
        StopResultTune();
    }

    public static void SetMusicEnabled(bool on)
    {
        if (on == MusicOn) return;
        SaveProvider.SetMusicOn(on);
        if (on) MusicEnabled.Raise();
        else StopMusic();
    }

    /// <summary>Stops or restarts the music without changing the player's settings.</summary>
    public static void SuspendMusic(bool suspend)
    {
        if (suspend) StopResultTune();
        if (!MusicOn) return;
        if (suspend) StopMusic();
        else MusicEnabled.Raise();
    }

    /// <summary>Pauses or resumes all sounds that are currently playing, except music. New sounds aren't affected.</summary>
    public static void PauseSounds(bool pause)
    {
        if (!SoundsMap.Exists) return;
        foreach (var voice in Map.Sounds) voice.IsPaused = pause;
    }

    /// <summary>Plays a sound. To change or stop it later, use <see cref="PlayOwnedSound"/> instead.</summary>
    /// <param name="name">Name of the sound.</param>
    /// <param name="position">
    /// Position in the world, which determines volume and stereo pan. Pass null to play the sound centred at full volume.
    /// </param>
    /// <param name="loop">Whether to repeat the sound until it is stopped.</param>
    public static Voice? PlaySound(string name, Vector3? position = null, bool loop = false)
    {
        Requested?.Invoke(name, position);
        return SoundsOn ? Play(name, position, loop) : null;
    }

    /// <summary>Plays a sound that can be changed or stopped later. An owner can't play the same sound twice at the same time.</summary>
    /// <param name="owner">The object that the sound belongs to. Pass the same object to change or stop the sound.</param>
    /// <param name="name">Name of the sound.</param>
    /// <param name="restart">Whether to start the sound again if it is already playing. A looping sound always continues.</param>
    /// <param name="loop">Whether to repeat the sound until it is stopped.</param>
    /// <param name="position">
    /// Position in the world, which determines volume and stereo pan. Pass null to play the sound centred at full volume.
    /// </param>
    public static Voice? PlayOwnedSound(object owner, string name, bool restart = false, bool loop = false, Vector3? position = null)
    {
        Requested?.Invoke(name, position);
        if (!SoundsOn) return null;
        if (Find(owner, name) is { } former)
        {
            if (!restart || former.Loops) return null;
            former.Stop();
        }

        if (!Map.Owned.TryGetValue(owner, out var own)) Map.Owned[owner] = own = [];
        return own[name] = Play(name, position, loop);
    }

    public static void SetOwnedSoundVolume(object owner, string name, float volume)
    {
        if (SoundsOn && Find(owner, name) is { } voice) voice.Gain = Math.Clamp(volume, 0, 1);
    }

    public static float GetOwnedSoundVolume(object owner, string name) => SoundsOn ? Find(owner, name)?.Gain ?? 0 : 0;

    public static void StopOwnedSound(object owner, string name)
    {
        Find(owner, name)?.Stop();
        if (SoundsMap.Exists && Map.Owned.TryGetValue(owner, out var own)) own.Remove(name);
    }

    /// <summary>Fades out a sound and stops it.</summary>
    /// <param name="owner">The object that the sound belongs to.</param>
    /// <param name="name">Name of the sound.</param>
    /// <param name="speed">Decrease in volume per second. Full volume is 1.</param>
    public static void FadeOutOwnedSound(object owner, string name, float speed) => Find(owner, name)?.FadeOut(speed);

    public static void StopAllSoundsOf(object owner)
    {
        if (!SoundsMap.Exists || !Map.Owned.Remove(owner, out var own)) return;
        foreach (var voice in own.Values) voice.Stop();
    }

    /// <summary>
    /// Plays the victory or defeat tune after a battle. The player's sound setting applies to this tune, not the music setting. It
    /// continues after a scene change. Looping music started in the meantime waits for the tune's last beat; other music replaces the tune.
    /// </summary>
    public static Voice? PlayResultTune(string name)
    {
        if (!SoundsOn) return null;
        StopResultTune();
        return Map.ResultTune = StartMusic(name);
    }

    /// <summary>Plays music. Returns null if it is already playing or if music is turned off.</summary>
    /// <param name="name">Name of the music.</param>
    /// <param name="loop">Whether to repeat the music until it is stopped.</param>
    /// <param name="keepOnStop">Whether the music continues when the scene changes or the player turns music off.</param>
    public static Voice? PlayMusic(string name, bool loop, bool keepOnStop = false)
    {
        if (!MusicOn || FindMusic(name) is not null) return null;
        if (!loop) StopResultTune();
        var voice = StartMusic(name, Map.ResultTune is { IsPlaying: true } resultTune ? resultTune : null);
        voice.Loops = loop;
        Map.Tunes[name] = new(voice, keepOnStop);
        return voice;
    }

    /// <summary>Queues looping music to start on the last beat of the current music.</summary>
    /// <param name="currentName">Name of the current music. If it isn't playing, the new music starts immediately.</param>
    /// <param name="name">Name of the new music.</param>
    public static Voice? PlayMusicAfter(string currentName, string name)
    {
        if (!MusicOn || FindMusic(name) is not null || FindMusic(currentName) is not { } previousMusic)
        {
            return PlayMusic(name, loop: true);
        }
        var voice = StartMusic(name, previousMusic);
        Map.Tunes[name] = new(voice, KeepOnStop: false);
        return voice;
    }

    /// <summary>Synthesises music in the background, so that it can start without delay later.</summary>
    public static void PrepareMusic(string name)
    {
        if (SoundsMap.Exists && SaveProvider.IsMusicOn()) Map.Prepare(name);
    }

    public static void SetMusicVolume(string name, float volume)
    {
        if (MusicOn && FindMusic(name) is { } voice) voice.Gain = Math.Clamp(volume, 0, 1);
    }

    public static float GetMusicVolume(string name) => MusicOn ? FindMusic(name)?.Gain ?? 0 : 0;

    public static void StopMusic(string name)
    {
        FadeOut(FindMusic(name), MusicFadeRate);
        if (SoundsMap.Exists) Map.Tunes.Remove(name);
    }

    /// <summary>Fades out music and stops it.</summary>
    /// <param name="name">Name of the music.</param>
    /// <param name="speed">Decrease in volume per second. Full volume is 1.</param>
    public static void FadeOutMusic(string name, float speed) => FadeOut(FindMusic(name), speed);

    /// <summary>
    /// Called when the sounds have loaded. Raises <see cref="SoundsEnabled"/> if sounds are turned on, and <see cref="MusicEnabled"/> if
    /// music is.
    /// </summary>
    internal static void NotifyReady()
    {
        if (SoundsOn) SoundsEnabled.Raise();
        if (MusicOn) MusicEnabled.Raise();
    }

    private static void StopAll()
    {
        StopSounds();
        StopMusic();
    }

    private static void StopResultTune()
    {
        if (!SoundsMap.Exists) return;
        FadeOut(Map.ResultTune, MusicFadeRate);
        Map.ResultTune = null;
    }

    private static void StopSounds()
    {
        if (!SoundsMap.Exists) return;
        foreach (var voice in Map.Sounds) voice.Stop();
        Map.Sounds.Clear();
        Map.Owned.Clear();
    }

    private static void StopMusic()
    {
        if (!SoundsMap.Exists) return;
        foreach (var (name, music) in Map.Tunes.ToArray())
            if (!music.KeepOnStop) StopMusic(name);
    }

    private static Voice? Find(object owner, string name) =>
        SoundsMap.Exists && Map.Owned.TryGetValue(owner, out var own) && own.TryGetValue(name, out var voice) && voice.IsPlaying ? voice : null;

    private static Voice? FindMusic(string name) =>
        SoundsMap.Exists && Map.Tunes.TryGetValue(name, out var music) && music.Voice.IsPlaying ? music.Voice : null;

    private static Voice Play(string name, Vector3? position, bool loop)
    {
        var (gain, pan) = position is { } at ? GetGainAndPan(at) : (1, 0);
        var clip = Map.GetClip(name);
        LogPlayback(clip, gain);
        var voice = Map.Mixer.Play(clip, gain, pan: pan);
        voice.Loops = loop;
        Map.Sounds.RemoveAll(static v => !v.IsPlaying);
        Map.Sounds.Add(voice);
        return voice;
    }

    private static Voice StartMusic(string name, Voice? previousMusic = null)
    {
        var clip = Map.GetClip(name);
        LogPlayback(clip, 1, previousMusic);
        return previousMusic is null ? Map.Mixer.Play(clip, music: true) : Map.Mixer.PlayAfter(previousMusic, clip);
    }

    private static void FadeOut(Voice? music, float speed)
    {
        if (music is not { IsPlaying: true }) return;
        music.FadeOut(speed);
        GameLogger.Log($"Sound {music.Clip} fades from {Map.Mixer.Time:0.00000}", LogChannel.Debug);
    }

    private static void LogPlayback(Sound.Clip clip, float gain, Voice? previousMusic = null)
    {
        string follows = previousMusic is null ? "" : $", after {previousMusic.Clip}";
        GameLogger.Log($"Sound {clip} at {Map.Mixer.Time:0.00000}, gain {gain:0.00}{follows}", LogChannel.Debug);
    }

    /// <summary>
    /// Returns the volume and stereo pan of a sound at a position in the world. The listener is at the centre of the view.
    /// </summary>
    private static (float Gain, float Pan) GetGainAndPan(Vector3 position)
    {
        if (Stage.Current.Renderer.MainCamera is not { } camera) return (1, 0);
        var view = camera.GetVisibleArea(position.Z);

        var offset = position.XY() - view.Center;
        float distance = offset.Length();
        float gain = Math.Clamp((FarDistance - distance) / (FarDistance - NearDistance), 0, 1);
        float pan = Math.Clamp(2 * offset.X / view.Width, -1, 1) * MaxPan;
        return (gain, pan);
    }
}
