using Kelthorn.Sound;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>The game's sounds by name, and what mixes them. Without one the game is silent. It outlives scenes.</summary>
public sealed class SoundsMap(SoundBank bank, Mixer mixer) : SingleScript<SoundsMap>
{
    /// <summary>What plays under an owner's name, by owner and by the sound's name.</summary>
    internal Dictionary<object, Dictionary<string, Voice>> Owned { get; } = new(ReferenceEqualityComparer.Instance);

    internal Dictionary<string, Music> Tunes { get; } = [];

    /// <summary>All that was begun and may still be heard, but for music.</summary>
    internal List<Voice> Sounds { get; } = [];

    internal Mixer Mixer => mixer;

    /// <summary>An unknown name is logged once and stays silent.</summary>
    public Clip GetClip(string name) => bank[name];

    /// <summary>From now on a name means another sound, as the menu's music does in winter. Its own name gives it back.</summary>
    public void SetClip(string name, string by) => bank.Replace(name, by);

    protected override void Construct() => Object.Keep();

    protected override void Dispose() { }

    internal sealed record Music(Voice Voice, bool KeepOnStop);
}
