using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Sound;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// All the game's sounds by name, and the mixer that plays them. The sounds are loaded and computed in the background, so the game is
/// silent at first. Survives scene changes.
/// </summary>
/// <param name="loading">The task that loads the sounds.</param>
/// <param name="mixer">Mixes the sounds for the sound device.</param>
/// <param name="preparesAhead">Whether to compute sounds before they are needed.</param>
public sealed class SoundsMap(Task<SoundBank> loading, Mixer mixer, bool preparesAhead = true) : SingleScript<SoundsMap>
{
    /// <summary>Replacements that were requested before the sounds were loaded, see <see cref="SetClip"/>.</summary>
    private readonly List<(string Name, string By)> pendingReplacements = [];

    /// <summary>
    /// Names of the sounds to compute first: the music that a new player hears immediately, and tunes that have to play on time.
    /// </summary>
    private readonly List<string> firstSounds = ["GameSceneThemeStart.Training", "WinTheme", "LoseTheme", "LevelUp"];

    /// <summary>The loaded sounds, or null until they are ready.</summary>
    private SoundBank? bank;

    /// <summary>Whether sounds can be played. True once they are loaded and the game has started.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Sounds that were played with an owner, keyed by owner and by name.</summary>
    internal Dictionary<object, Dictionary<string, Voice>> Owned { get; } = new(ReferenceEqualityComparer.Instance);

    /// <summary>Music that has been started, keyed by name.</summary>
    internal Dictionary<string, Music> Tunes { get; } = [];

    /// <summary>All sounds that may still be playing, except music.</summary>
    internal List<Voice> Sounds { get; } = [];

    /// <summary>The victory or defeat tune of the last battle, or null if it has been stopped.</summary>
    internal Voice? ResultTune { get; set; }

    internal Mixer Mixer => mixer;

    /// <summary>Returns a sound by name. An unknown name returns a silent sound and is logged once.</summary>
    public Sound.Clip GetClip(string name) => bank![name];

    /// <summary>
    /// Replaces a sound with another one, such as the menu music in winter. Pass the same name twice to restore the original.
    /// </summary>
    public void SetClip(string name, string replacement)
    {
        if (bank is null) pendingReplacements.Add((name, replacement));
        else bank.Replace(name, replacement);
    }

    /// <summary>Computes a sound or music in the background before it is needed.</summary>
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
        yield return Wait.Until(static () => AppState.IsGameStarted);           // start-up needs the CPU for other things
        IsReady = true;
        SoundManager.NotifyReady();                                                // starts the current music, which is therefore computed first

        if (!preparesAhead) yield break;
        yield return bank.Prepare(firstSounds);
        yield return bank.Prepare(bank.EffectNames);
    }

    internal sealed record Music(Voice Voice, bool KeepOnStop);
}
