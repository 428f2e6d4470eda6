using System.ComponentModel.DataAnnotations;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Developer;

/// <summary>
/// Options that change how arrows fly in the current test round, from the next shot on. The resistance to gravity and wind is set
/// separately for each arrow type.
/// </summary>
public sealed class ObstaclesTestScene(Archer archer) : Component
{
    private const string Group = "Trial round";

    private readonly Dictionary<ArrowheadType, Aero> changedAeros = [];
    private int bowLevel = archer.BowLevel;

    /// <summary>The selected arrow type's resistance to gravity, from 0 (none) to 1 (weightless).</summary>
    [Display(Name = "Flight: less gravity", GroupName = Group), Range(0.0, 1.0), Increment(0.05)]
    public float FlyFactor { get => Aero.FlyFactor; set => Aero = Aero with { FlyFactor = value }; }

    /// <summary>The selected arrow type's resistance to headwind, from 0 (none) to 1 (unaffected).</summary>
    [Display(Name = "Less wind in the face", GroupName = Group), Range(0.0, 1.0), Increment(0.05)]
    public float WindFactor { get => Aero.WindFactor; set => Aero = Aero with { WindFactor = value }; }

    /// <summary>The selected arrow type's resistance to tailwind, from 0 (none) to 1 (unaffected).</summary>
    [Display(Name = "Less wind in the back", GroupName = Group), Range(0.0, 1.0), Increment(0.05)]
    public float DirectWindFactor { get => Aero.DirectWindFactor; set => Aero = Aero with { DirectWindFactor = value }; }

    /// <summary>Level of the archer's bow. Changing it also resets <see cref="BowForce"/> to the force of that level.</summary>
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

    /// <summary>Wind strength until the next turn. Positive values blow to the right, negative values to the left.</summary>
    [Display(GroupName = Group), Range(-5, 5)]
    public int Wind { get => (int)PlayTerms.I.GetWind(); set => PlayTerms.ForceWind(Math.Abs(value), Math.Sign(value)); }

    /// <summary>The selected arrow type's resistance to gravity and wind.</summary>
    private Aero Aero
    {
        get => changedAeros.TryGetValue(archer.CurrentArrowhead, out var aero) ? aero : archer.CurrentArrowStack.GetLevelConfig().ArrowheadParams!.AeroShift;
        set => changedAeros[archer.CurrentArrowhead] = value;
    }

    protected override void OnStarted() => Terminal.I.Options.Add(this);

    protected override void OnDestroyed()
    {
        if (Terminal.Exists) Terminal.I.Options.Remove(this);
    }

    /// <summary>Applies the changes to the arrow on the bow, so that the trajectory preview shows their effect.</summary>
    protected override void OnFrame()
    {
        if (archer.Body.ArrowFactory.CurrentArrow is { } arrow && changedAeros.TryGetValue(arrow.ArrowType, out var aero))
            arrow.Flight.SetAero(aero);
    }
}
