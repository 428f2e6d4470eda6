using Kelthorn.Arrows;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>An archer in a simulated battle: either one of the game's bots or a simulated player.</summary>
/// <param name="BotLevel">Level of the bot, or null for a simulated player.</param>
/// <param name="AimingError">Aiming error of a simulated player, in degrees. Two thirds of all shots are more accurate than this.</param>
/// <param name="GearLevel">Level of the archer's bow, shield, heart and arrows.</param>
internal sealed record Duelist(int? BotLevel, float AimingError = 0, int GearLevel = 1)
{
    /// <summary>The archer's special arrows. Plain arrows are always available.</summary>
    public IReadOnlyList<QuiverEntry> Arrows { get; init; } = [];

    /// <summary>Returns a copy of this archer with a full quiver of random special arrows.</summary>
    public Duelist WithFullQuiver()
    {
        var quiver = ConfigProvider.GetQuiverParams(1);
        var kinds = ConfigProvider.GetCloudArrowConfig().ArrowTypes.Where(static kind => kind.ArrowType != ArrowheadType.Empty).ToArray();

        var kindsByRarity = kinds.GroupBy(static kind => (int)kind.ArrowRarity);
        CloudArrowType[] taken = [.. kindsByRarity.SelectMany(same => same.ToArray().TakeRandom(quiver.Slots[same.Key]))];
        var extra = kinds.Except(taken).ToArray().TakeRandom(quiver.Slots[(int)QuiverSlotType.Random]);

        return this with
        {
            Arrows = [.. taken.Concat(extra).Select(kind => new QuiverEntry(kind.ArrowType, GearLevel, quiver.Capacity[(int)kind.ArrowRarity - 1]))],
        };
    }

    public override string ToString()
    {
        string name = BotLevel is { } level ? $"bot {level}" : $"player with an error of {AimingError} degrees";
        return $"{name}, gear {GearLevel}{string.Concat(Arrows.Select(static arrow => $", {arrow.Amount} {arrow.Type}"))}";
    }
}
