using Kelthorn.App;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Profile;

/// <summary>
/// Play history of a profile. Comparing the histories of two copies of a profile shows whether one copy continues the other, or whether the
/// player has made progress in both. This works even if the machines' clocks are wrong or the cloud copy arrives late.
/// </summary>
public sealed class Lineage
{
    /// <summary>
    /// Maximum number of sittings (periods of play) to keep, enough for months. If another copy of the profile is older than all of them,
    /// the player has to choose between the two copies.
    /// </summary>
    private const int MaxSittings = 200;

    /// <summary>
    /// Whether the last entry of <see cref="Sittings"/> is the current sitting. False after loading, because another machine may continue
    /// from the same save.
    /// </summary>
    [PropertyShape(Ignore = true)] private bool hasCurrentSitting;

    /// <summary>Periods of play during which the player earned, spent or chose something, oldest first.</summary>
    public List<Sitting> Sittings { get; set; } = [];

    /// <summary>
    /// Start time of the most recent sitting (period of play), which identifies it. <see cref="DateTime.MinValue"/> if there is none.
    /// </summary>
    public DateTime Last => Sittings is [.., var last] ? last.Began : DateTime.MinValue;

    /// <summary>Records in the history that the player has earned, spent or chosen something.</summary>
    public void AddGain()
    {
        if (hasCurrentSitting) Sittings[^1] = Sittings[^1] with { Gains = Sittings[^1].Gains + 1 };
        else Sittings.Add(new(TimeManager.UtcNow, 1));
        hasCurrentSitting = true;
        if (Sittings.Count > MaxSittings) Sittings.RemoveRange(0, Sittings.Count - MaxSittings);
    }

    /// <summary>
    /// Marks this profile as the successor of one that the player has rejected. Machines that still have the rejected profile then switch
    /// to this one without asking.
    /// </summary>
    public void Supersede(Lineage other)
    {
        var known = Sittings.Concat(other.Sittings).GroupBy(static sitting => sitting.Began);
        Sittings = [.. known.Select(static sitting => sitting.MaxBy(static state => state.Gains)).OrderBy(static sitting => sitting.Began)];
        hasCurrentSitting = false;
        AddGain();
    }

    /// <summary>Whether this profile contains all the progress of another one.</summary>
    public bool Includes(Lineage other) =>
        other.Sittings is [.., var last] && Sittings.Exists(sitting => sitting.Began == last.Began && sitting.Gains >= last.Gains);

    /// <summary>
    /// Creates the history of a profile from an older version of the game. Each time the profile or its cloud copy was saved counts as a
    /// sitting.
    /// </summary>
    internal void InitializeFromSaves(IEnumerable<DateTime> saveTimes) =>
        Sittings = [.. saveTimes.Where(static time => !time.IsMinValue()).Distinct().Select(static time => new Sitting(time, 0))];
}

/// <summary>A period of play on one machine. It ends when the game is closed or switches to another profile.</summary>
/// <param name="Began">When the player first earned, spent or chose something, in UTC. Identifies the sitting.</param>
/// <param name="Gains">Number of times that the player earned, spent or chose something.</param>
public readonly record struct Sitting(DateTime Began, int Gains);
