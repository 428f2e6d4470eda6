using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Sound;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Plays sounds and music by name. An anonymous sound is left to itself; one with an owner can be changed and stopped later. A change of scene stops all
/// sounds, and all music but that which is meant to go on. What can't be played gives null, and nobody has to mind. The log names whatever is played, so that a
/// recording can be laid beside it (tools/SoundLab).
/// </summary>
public static class SoundManager
{
    private const float NearDistance = 0.5f, FarDistance = 25;     // in units of the world: as loud as it is, and no longer heard
    private const float MaxPan = 0.7f;                             // how far to one side a sound at the edge of the picture is
    private const float MusicStop = 2;                             // volume that stopped music loses in a second

    static SoundManager() => SceneLoader.SceneUnloading += StopAll;

    /// <summary>Sounds can be heard again: whoever has looping ones starts them now.</summary>
    public static event Action? SoundsEnabled;

    /// <summary>Music can be heard again: whoever has some plays it now.</summary>
    public static event Action? MusicEnabled;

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
        StopEnding();
    }

    public static void SetMusicEnabled(bool on)
    {
        if (on == MusicOn) return;
        SaveProvider.SetMusicOn(on);
        if (on) MusicEnabled.Raise();
        else StopMusic();
    }

    /// <summary>Silences the music for a while, without touching the player's choice.</summary>
    public static void SuspendMusic(bool suspend)
    {
        if (suspend) StopEnding();
        if (!MusicOn) return;
        if (suspend) StopMusic();
        else MusicEnabled.Raise();
    }

    /// <summary>What can be heard now, but for music, stands still or goes on. What begins meanwhile is heard.</summary>
    public static void HoldSounds(bool hold)
    {
        if (!SoundsMap.Exists) return;
        foreach (var voice in Map.Sounds) voice.IsHeld = hold;
    }

    /// <param name="name">What to play.</param>
    /// <param name="position">Where in the world it comes from; without one it is everywhere.</param>
    /// <param name="loop">Whether it plays until it is stopped.</param>
    public static Voice? PlaySound(string name, Vector3? position = null, bool loop = false) => SoundsOn ? Play(name, position, loop) : null;

    /// <summary>Plays a sound that the owner can change later. Each owner has each sound once.</summary>
    /// <param name="owner">Who may change it.</param>
    /// <param name="name">What to play.</param>
    /// <param name="restart">Whether one that is playing begins anew; a loop never does.</param>
    /// <param name="loop">Whether it plays until it is stopped.</param>
    /// <param name="position">Where in the world it comes from.</param>
    public static Voice? PlayOwnedSound(object owner, string name, bool restart = false, bool loop = false, Vector3? position = null)
    {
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

    /// <param name="owner">Whose sound it is.</param>
    /// <param name="name">What is playing.</param>
    /// <param name="speed">Volume that it loses in a second; full volume is 1.</param>
    public static void FadeOutOwnedSound(object owner, string name, float speed) => Find(owner, name)?.FadeOut(speed);

    public static void StopAllSoundsOf(object owner)
    {
        if (!SoundsMap.Exists || !Map.Owned.Remove(owner, out var own)) return;
        foreach (var voice in own.Values) voice.Stop();
    }

    /// <summary>
    /// Plays the tune that tells how a battle has ended. For the player's switches it is a sound; it goes on when the scene changes, and music that loops waits for its
    /// last beat. Other music takes its place.
    /// </summary>
    public static Voice? PlayEnding(string name)
    {
        if (!SoundsOn) return null;
        StopEnding();
        return Map.Ending = BeginMusic(name);
    }

    /// <summary>Null also while it is playing already.</summary>
    /// <param name="name">What to play.</param>
    /// <param name="loop">Whether it plays until it is stopped.</param>
    /// <param name="keepOnStop">Whether it goes on when the scene changes or the music is switched off.</param>
    public static Voice? PlayMusic(string name, bool loop, bool keepOnStop = false)
    {
        if (!MusicOn || FindMusic(name) is not null) return null;
        if (!loop) StopEnding();
        var voice = BeginMusic(name, Map.Ending is { IsPlaying: true } ending ? ending : null);
        voice.Loops = loop;
        Map.Tunes[name] = new(voice, keepOnStop);
        return voice;
    }

    /// <summary>Plays music that loops, from the last beat of other music on; it is made meanwhile.</summary>
    public static Voice? PlayMusicAfter(string former, string name)
    {
        if (!MusicOn || FindMusic(name) is not null || FindMusic(former) is not { } before) return PlayMusic(name, loop: true);
        var voice = BeginMusic(name, before);
        Map.Tunes[name] = new(voice, KeepOnStop: false);
        return voice;
    }

    /// <summary>Some music will soon be wanted: it is made now, so that it comes in time.</summary>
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
        FadeOut(FindMusic(name), MusicStop);
        if (SoundsMap.Exists) Map.Tunes.Remove(name);
    }

    /// <inheritdoc cref="FadeOutOwnedSound"/>
    public static void FadeOutMusic(string name, float speed) => FadeOut(FindMusic(name), speed);

    /// <summary>The game's sounds are there.</summary>
    internal static void Announce()
    {
        if (SoundsOn) SoundsEnabled.Raise();
        if (MusicOn) MusicEnabled.Raise();
    }

    private static void StopAll()
    {
        StopSounds();
        StopMusic();
    }

    private static void StopEnding()
    {
        if (!SoundsMap.Exists) return;
        FadeOut(Map.Ending, MusicStop);
        Map.Ending = null;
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
        var (gain, pan) = position is { } at ? Hear(at) : (1, 0);
        var clip = Map.GetClip(name);
        Note(clip, gain);
        var voice = Map.Mixer.Play(clip, gain, pan: pan);
        voice.Loops = loop;
        Map.Sounds.RemoveAll(static v => !v.IsPlaying);
        Map.Sounds.Add(voice);
        return voice;
    }

    private static Voice BeginMusic(string name, Voice? before = null)
    {
        var clip = Map.GetClip(name);
        Note(clip, 1, before);
        return before is null ? Map.Mixer.Play(clip, music: true) : Map.Mixer.PlayAfter(before, clip);
    }

    private static void FadeOut(Voice? music, float speed)
    {
        if (music is not { IsPlaying: true }) return;
        music.FadeOut(speed);
        GameLogger.Log($"Sound {music.Clip} fades from {Map.Mixer.Time:0.00000}", LogChannel.Debug);
    }

    private static void Note(Sound.Clip clip, float gain, Voice? before = null) =>
        GameLogger.Log($"Sound {clip} at {Map.Mixer.Time:0.00000}, gain {gain:0.00}{(before is null ? "" : $", after {before.Clip}")}", LogChannel.Debug);

    /// <summary>The player hears from the middle of what the camera shows.</summary>
    private static (float Gain, float Pan) Hear(Vector3 position)
    {
        if (Stage.Current.Renderer.MainCamera is not { } camera) return (1, 0);
        var view = camera.ViewAt(position.Z);
        var way = position.XY() - view.Center;
        float distance = way.Length();
        return (Math.Clamp((FarDistance - distance) / (FarDistance - NearDistance), 0, 1), Math.Clamp(2 * way.X / view.Width, -1, 1) * MaxPan);
    }
}
