using Kelthorn.Arrows;
using Kelthorn.Customization;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>The initial state of an archer in a battle: name, health and equipment.</summary>
public sealed record ArcherSetup
{
    public required string Name { get; init; }

    /// <summary>Player level, or 0 for archers without a level, such as the training dummy.</summary>
    public int PlayerLevel { get; init; }

    public required Location Location { get; init; }

    public required float Health { get; init; }

    /// <summary>Shield points at the start of the battle, which are also the maximum.</summary>
    public required float Shield { get; init; }

    public ShieldSize ShieldSize { get; init; } = ShieldSize.Medium;

    public BowType Bow { get; init; }

    public required int BowLevel { get; init; }

    public BowParams BowParams { get; init; }

    /// <summary>The archer's hat, glasses and beard. None by default.</summary>
    public CustomizationParams Look { get; init; } = new(HatType.NoHat, GlassesType.NoGlasses, BeardType.NoBeard);

    /// <summary>The archer's arrows. If an arrow type occurs more than once, only the last entry counts.</summary>
    public required IReadOnlyList<QuiverEntry> Arrows { get; init; }

    public ArrowheadType CurrentArrowhead { get; init; }

    public required SKImage Flag { get; init; }

    /// <summary>Multiplier for the experience earned in battles, determined by the player's flag.</summary>
    public float FlagExpBonus { get; init; } = 1;
}
