using Kelthorn.Arrows;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>One who fights: a bot, or a person whose aim errs by some degrees.</summary>
/// <param name="Bot">Its level; nothing for a person.</param>
/// <param name="Error">Of the person's aim, in degrees: two thirds of all shots err less.</param>
/// <param name="Gear">Level of all he has.</param>
internal sealed record Duelist(int? Bot, float Error = 0, int Gear = 1)
{
    /// <summary>What he has beside plain arrows.</summary>
    public IReadOnlyList<QuiverEntry> Arrows { get; init; } = [];

    /// <summary>With a full quiver, each time with other kinds.</summary>
    public Duelist WithArrows()
    {
        var quiver = ConfigProvider.GetQuiverParams(1);
        var kinds = ConfigProvider.GetCloudArrowConfig().ArrowTypes.Where(static kind => kind.ArrowType != ArrowheadType.Empty).ToArray();
        CloudArrowType[] taken = [.. kinds.GroupBy(static kind => (int)kind.ArrowRarity).SelectMany(same => same.ToArray().TakeRandom(quiver.Slots[same.Key]))];
        return this with
        {
            Arrows = [.. taken.Concat(kinds.Except(taken).ToArray().TakeRandom(quiver.Slots[0]))
                .Select(kind => new QuiverEntry(kind.ArrowType, Gear, quiver.Capacity[(int)kind.ArrowRarity - 1]))],
        };
    }

    public override string ToString() =>
        $"{(Bot is { } level ? $"bot {level}" : $"errs by {Error} degrees")}, gear {Gear}{string.Concat(Arrows.Select(static arrow => $", {arrow.Amount} {arrow.Type}"))}";
}
