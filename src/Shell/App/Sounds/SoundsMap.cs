using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Sound;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Holds all sounds and music, keyed by name, and the mixer that plays them. They are loaded and synthesised in the background, so the game
/// is silent at first. Survives scene changes.
/// </summary>
/// <param name="loading">Task that loads the sounds.</param>
/// <param name="mixer">Mixer that plays the sounds.</param>
/// <param name="preparesAhead">Whether to synthesise sounds ahead of time rather than when they are first played.</param>
public sealed class SoundsMap(Task<SoundBank> loading, Mixer mixer, bool preparesAhead = true) : SingleScript<SoundsMap>
{
    /// <summary>Calls to <see cref="SetClip"/> made before the sounds were loaded, to be applied afterwards.</summary>
    private readonly List<(string Name, string By)> pendingReplacements = [];

    /// <summary>
    /// Names of the sounds to synthesise first: the music that a new player hears immediately, and tunes that have to play on time.
    /// </summary>
    private readonly List<string> firstSounds = ["GameSceneThemeStart.Training", "WinTheme", "LoseTheme", "LevelUp"];

    /// <summary>All loaded sounds, or null while they are still loading.</summary>
    private SoundBank? bank;

    /// <summary>Whether sounds can be played. True once they are loaded and the game has started.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Sounds played with an owner, keyed by owner and then by sound name.</summary>
    internal Dictionary<object, Dictionary<string, Voice>> Owned { get; } = new(ReferenceEqualityComparer.Instance);

    /// <summary>Music that has been started, keyed by name.</summary>
    internal Dictionary<string, Music> Tunes { get; } = [];

    /// <summary>All sounds that may still be playing, excluding music.</summary>
    internal List<Voice> Sounds { get; } = [];

    /// <summary>Victory or defeat tune of the most recent battle, or null if none has been played or it has been stopped.</summary>
    internal Voice? ResultTune { get; set; }

    internal Mixer Mixer => mixer;

    /// <summary>Returns a sound by name. If the name is unknown, logs this once and returns a silent sound.</summary>
    public Sound.Clip GetClip(string name) => bank![name];

    /// <summary>
    /// Makes a sound name play a different sound, for example to change the menu music in winter. Pass the same name twice to restore the
    /// original.
    /// </summary>
    public void SetClip(string name, string replacement)
    {
        if (bank is null) pendingReplacements.Add((name, replacement));
        else bank.Replace(name, replacement);
    }

    /// <summary>Synthesises a sound or music in the background before it is needed.</summary>
    internal void Prepare(string name)
    {
        if (bank is null) firstSounds.Insert(0, name);
        else if (preparesAhead) _ = bank.Prepare(name);
    }

    protected override void Construct() => Object.MakePersistent();

    protected override void Dispose() { }

    protected override void OnStarted() => StartRoutine(Load());

    private IEnumerator Load()
    {
        yield return loading;

        bank = loading.GetAwaiter().GetResult();
        foreach (var (name, replacement) in pendingReplacements) bank.Replace(name, replacement);
        if (preparesAhead) _ = bank.Prepare(firstSounds);
        yield return Wait.Until(static () => AppState.IsGameStarted); // start-up needs the CPU for other things
        IsReady = true;
        SoundManager.NotifyReady();                         // starts the current music, so it is synthesised first

        if (!preparesAhead) yield break;
        yield return bank.Prepare(firstSounds);
        yield return bank.Prepare(bank.EffectNames);
    }

    internal sealed record Music(Voice Voice, bool KeepOnStop);
}
