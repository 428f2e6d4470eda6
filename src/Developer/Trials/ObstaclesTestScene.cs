using System.ComponentModel.DataAnnotations;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Developer;

/// <summary>Lets a developer change how arrows fly: from the next shot on, and only in this round. Each kind of arrow has its own numbers.</summary>
public sealed class ObstaclesTestScene(Archer archer) : Component
{
    private const string Group = "Trial round";

    private readonly Dictionary<ArrowheadType, Aero> changed = [];
    private int bowLevel = archer.BowLevel;

    /// <summary>The part of gravity that the selected arrow doesn't feel.</summary>
    [Display(Name = "Flight: less gravity", GroupName = Group), Range(0.0, 1.0), Increment(0.05)]
    public float FlyFactor { get => Aero.FlyFactor; set => Aero = Aero with { FlyFactor = value }; }

    [Display(Name = "Less wind in the face", GroupName = Group), Range(0.0, 1.0), Increment(0.05)]
    public float WindFactor { get => Aero.WindFactor; set => Aero = Aero with { WindFactor = value }; }

    [Display(Name = "Less wind in the back", GroupName = Group), Range(0.0, 1.0), Increment(0.05)]
    public float DirectWindFactor { get => Aero.DirectWindFactor; set => Aero = Aero with { DirectWindFactor = value }; }

    /// <summary>Brings the force of that level.</summary>
    [Display(Name = "Level of the bow", GroupName = Group), Range(1, 10)]
    public int BowLevel
    {
        get => bowLevel;
        set
        {
            var bow = ConfigProvider.GetBowParams(bowLevel = value);
            archer.Body.ArrowFactory.SetBowParams(bow);
            BowForce = bow.Force;
        }
    }

    /// <summary>Speed of an arrow at full pull.</summary>
    [Display(Name = "Force of the bow", GroupName = Group), Range(1.0, 100.0), Increment(0.5)]
    public float BowForce
    {
        get => archer.Bow.ForceStat;
        set
        {
            var force = archer.Bow.ForceStat;
            force.RemoveModifier(this);
            force.AddModifier(this, value - force);
        }
    }

    /// <summary>Until the next turn brings another one; positive to the right.</summary>
    [Display(GroupName = Group), Range(-5, 5)]
    public int Wind { get => (int)PlayTerms.I.GetWind(); set => PlayTerms.ForceWind(Math.Abs(value), Math.Sign(value)); }

    private Aero Aero
    {
        get => changed.TryGetValue(archer.CurrentArrowhead, out var aero) ? aero : archer.CurrentArrowStack.GetLevelConfig().ArrowheadParams!.AeroShift;
        set => changed[archer.CurrentArrowhead] = value;
    }

    protected override void OnStarted() => Terminal.I.Options.Add(this);

    protected override void OnDestroyed()
    {
        if (Terminal.Exists) Terminal.I.Options.Remove(this);
    }

    /// <summary>The player sees beforehand where the arrow would fly.</summary>
    protected override void OnFrame()
    {
        if (archer.Body.ArrowFactory.CurrentArrow is { } arrow && changed.TryGetValue(arrow.ArrowType, out var aero)) arrow.Flight.SetAero(aero);
    }
}
