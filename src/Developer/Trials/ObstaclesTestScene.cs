using System.ComponentModel.DataAnnotations;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Services;

namespace Kelthorn.Developer;

/// <summary>
/// Developer options for arrow physics in the current test round. Changes apply from the next shot. Gravity and wind resistance are set
/// separately for each arrow type. The round isn't reported to analytics.
/// </summary>
public sealed class ObstaclesTestScene(Archer archer) : Component
{
    private const string Group = "Trial round";

    private readonly Dictionary<ArrowheadType, Aero> changedAeros = [];
    private int bowLevel = archer.BowLevel;

    /// <summary>Gravity resistance of the selected arrow type, from 0 (fully affected) to 1 (weightless).</summary>
    [Display(Name = "Flight: less gravity", GroupName = Group), Range(0.0, 1.0), Increment(0.05)]
    public float FlyFactor { get => Aero.FlyFactor; set => Aero = Aero with { FlyFactor = value }; }

    /// <summary>Headwind resistance of the selected arrow type, from 0 (fully affected) to 1 (unaffected).</summary>
    [Display(Name = "Less wind in the face", GroupName = Group), Range(0.0, 1.0), Increment(0.05)]
    public float WindFactor { get => Aero.WindFactor; set => Aero = Aero with { WindFactor = value }; }

    /// <summary>Tailwind resistance of the selected arrow type, from 0 (fully affected) to 1 (unaffected).</summary>
    [Display(Name = "Less wind in the back", GroupName = Group), Range(0.0, 1.0), Increment(0.05)]
    public float DirectWindFactor { get => Aero.DirectWindFactor; set => Aero = Aero with { DirectWindFactor = value }; }

    /// <summary>Level of the archer's bow. Changing it also resets <see cref="BowForce"/> to that level's default.</summary>
    [Display(Name = "Level of the bow", GroupName = Group), Range(1, 10)]
    public int BowLevel
    {
        get => bowLevel;
        set
        {
            bowLevel = value;
            var bow = ConfigProvider.GetBowParams(value);
            archer.Body.ArrowFactory.SetBowParams(bow);
            BowForce = bow.Force;
        }
    }

    /// <summary>Launch speed of an arrow at full draw, in the same unit as <see cref="ArrowController.GetSpeed"/>.</summary>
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

    /// <summary>
    /// Wind strength, from -5 (strongest wind to the left) to 5 (strongest wind to the right). The next turn may change it.
    /// </summary>
    [Display(GroupName = Group), Range(-5, 5)]
    public int Wind { get => (int)PlayTerms.I.GetWind(); set => PlayTerms.ForceWind(Math.Abs(value), Math.Sign(value)); }

    /// <summary>Gravity and wind resistance of the selected arrow type.</summary>
    private Aero Aero
    {
        get => changedAeros.TryGetValue(archer.CurrentArrowhead, out var aero) ? aero : archer.CurrentArrowStack.GetLevelConfig().ArrowheadParams!.AeroShift;
        set => changedAeros[archer.CurrentArrowhead] = value;
    }

    protected override void OnCreated() => AnalyticsAggregator.SetEnabled(false);

    protected override void OnStarted() => Terminal.I.Options.Add(this);

    protected override void OnDestroyed()
    {
        AnalyticsAggregator.SetEnabled(true);
        if (Terminal.Exists) Terminal.I.Options.Remove(this);
    }

    /// <summary>Applies the changed resistance to the archer's current arrow, so that the trajectory preview shows its effect.</summary>
    protected override void OnFrame()
    {
        if (archer.Body.ArrowFactory.CurrentArrow is { } arrow && changedAeros.TryGetValue(arrow.ArrowType, out var aero))
            arrow.Flight.SetAero(aero);
    }
}
