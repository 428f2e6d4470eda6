using Kelthorn.Arrows;
using Kelthorn.Customization;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>What an archer brings into a battle.</summary>
public sealed record ArcherSetup
{
    public required string Name { get; init; }

    /// <summary>Of the player; 0 for one who has none, as a doll.</summary>
    public int PlayerLevel { get; init; }

    public required Location Location { get; init; }

    public required float Health { get; init; }

    public required float Shield { get; init; }

    public ShieldSize ShieldSize { get; init; } = ShieldSize.Medium;

    public BowType Bow { get; init; }

    public required int BowLevel { get; init; }

    public BowParams BowParams { get; init; }

    /// <summary>Nothing on his head unless it is given.</summary>
    public CustomizationParams Look { get; init; } = new(HatType.NoHat, GlassesType.NoGlasses, BeardType.NoBeard);

    /// <summary>Of the same kind the last one counts.</summary>
    public required IReadOnlyList<QuiverEntry> Arrows { get; init; }

    public ArrowheadType CurrentArrowhead { get; init; }

    public required SKImage Flag { get; init; }

    public float FlagExpBonus { get; init; } = 1;
}
