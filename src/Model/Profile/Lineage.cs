using Kelthorn.App;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Profile;

/// <summary>
/// Where a profile comes from, sitting by sitting. By it two machines that can't ask each other know whether one profile goes on from the other or
/// both were played on, whatever their clocks show and however late the copies came.
/// </summary>
public sealed class Lineage
{
    /// <summary>Months of play. What is older than that on another machine counts as unknown, so the player is asked.</summary>
    private const int MaxSittings = 200;

    /// <summary>False for what was just read: another machine may go on from the same place.</summary>
    [PropertyShape(Ignore = true)] private bool isSitting;

    /// <summary>The oldest first. Only those in which something was earned.</summary>
    public List<Sitting> Sittings { get; set; } = [];

    /// <summary>Tells the sitting in which something was earned last.</summary>
    public DateTime Last => Sittings is [.., var last] ? last.Began : DateTime.MinValue;

    /// <summary>Something was earned, spent or chosen that mustn't be lost.</summary>
    public void Grow()
    {
        if (isSitting) Sittings[^1] = Sittings[^1] with { Gains = Sittings[^1].Gains + 1 };
        else Sittings.Add(new(TimeManager.UtcNow, 1));
        isSitting = true;
        if (Sittings.Count > MaxSittings) Sittings.RemoveRange(0, Sittings.Count - MaxSittings);
    }

    /// <summary>The player keeps this profile and gives up the other one. A machine that still has that goes on with this one, and doesn't ask him again.</summary>
    public void TakeThePlaceOf(Lineage other)
    {
        var known = Sittings.Concat(other.Sittings).GroupBy(static sitting => sitting.Began);
        Sittings = [.. known.Select(static sitting => sitting.MaxBy(static state => state.Gains)).OrderBy(static sitting => sitting.Began)];
        isSitting = false;
        Grow();
    }

    /// <summary>Whether all that was earned in the other one is in this one, too.</summary>
    public bool Holds(Lineage other) =>
        other.Sittings is [.., var last] && Sittings.Exists(sitting => sitting.Began == last.Began && sitting.Gains >= last.Gains);

    /// <summary>For a profile from before there were lineages: all that is known of it is when it was saved, and which copies it goes on from.</summary>
    internal void Begin(IEnumerable<DateTime> saves) => Sittings = [.. saves.Where(static time => !time.IsMinValue()).Distinct().Select(static time => new Sitting(time, 0))];
}

/// <summary>The game was played on one machine, from one start to its end or to another profile.</summary>
/// <param name="Began">With the first gain. It tells this sitting from all others.</param>
public readonly record struct Sitting(DateTime Began, int Gains);
