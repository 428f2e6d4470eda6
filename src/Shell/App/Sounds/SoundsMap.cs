using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Sound;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// The game's sounds by name, and what mixes them. They are read in the background when it starts, and made there too, so the first moments are silent.
/// It outlives scenes.
/// </summary>
/// <param name="prepares">Whether sounds are made ahead of time.</param>
public sealed class SoundsMap(Task<SoundBank> loading, Mixer mixer, bool prepares = true) : SingleScript<SoundsMap>
{
    private readonly List<(string Name, string By)> waiting = [];

    /// <summary>Made first: what a new player hears at once, and tunes that are dropped like other sounds if they aren't ready.</summary>
    private readonly List<string> wanted = ["GameSceneThemeStart.Training", "WinTheme", "LoseTheme", "LevelUp"];

    private SoundBank? bank;                                                    // once it is read

    /// <summary>What is asked for can be heard.</summary>
    public bool IsReady { get; private set; }

    /// <summary>What plays under an owner's name, by owner and by the sound's name.</summary>
    internal Dictionary<object, Dictionary<string, Voice>> Owned { get; } = new(ReferenceEqualityComparer.Instance);

    internal Dictionary<string, Music> Tunes { get; } = [];

    /// <summary>All that was begun and may still be heard, but for music.</summary>
    internal List<Voice> Sounds { get; } = [];

    /// <summary>Tells how the last battle has ended.</summary>
    internal Voice? Ending { get; set; }

    internal Mixer Mixer => mixer;

    /// <summary>An unknown name is logged once and stays silent.</summary>
    public Sound.Clip GetClip(string name) => bank![name];

    /// <summary>From now on a name means another sound, as the menu's music does in winter. Its own name gives it back.</summary>
    public void SetClip(string name, string by)
    {
        if (bank is null) waiting.Add((name, by));
        else bank.Replace(name, by);
    }

    internal void Prepare(string name)
    {
        if (bank is null) wanted.Insert(0, name);
        else if (prepares) _ = bank.Prepare(name);
    }

    protected override void Construct() => Object.Keep();

    protected override void Dispose() { }

    protected override void OnStarted() => StartRoutine(Load());

    private IEnumerator Load()
    {
        yield return loading;
        bank = loading.GetAwaiter().GetResult();
        foreach (var (name, by) in waiting) bank.Replace(name, by);
        if (prepares) _ = bank.Prepare(wanted);
        yield return Wait.Until(static () => AppState.IsGameStarted);           // until then there is enough to do
        IsReady = true;
        SoundManager.Announce();                                                // whoever has music plays it now, and so it is made first
        if (!prepares) yield break;
        yield return bank.Prepare(wanted);
        yield return bank.Prepare(bank.Effects);
    }

    internal sealed record Music(Voice Voice, bool KeepOnStop);
}
