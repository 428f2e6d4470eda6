using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>An archer's supply of one arrow type during a battle.</summary>
/// <param name="type">Arrow type.</param>
/// <param name="level">Arrow level.</param>
/// <param name="amount">Number of arrows at the start of the battle. Pass a negative value for an unlimited supply.</param>
public sealed class ArrowTypeLevel(ArrowheadType type, int level, int amount)
{
    private int amount = amount;
    private CloudArrowType? typeConfig;
    private CloudArrowLevel? levelConfig;

    public ArrowheadType ArrowType => type;

    /// <summary>Number of arrows shot so far.</summary>
    public int Shots { get; set; }

    public int GetLevel() => level;

    public int GetAmount() => amount;

    public bool IsUnlimited() => amount < 0;

    public CloudArrowType GetArrowTypeConfig() =>
        typeConfig ??= ConfigProvider.GetCloudArrowConfig().GetArrowType(type) ?? throw new UnsupportedValueException(type);

    public CloudArrowLevel GetLevelConfig() =>
        levelConfig ??= GetArrowTypeConfig().GetLevel(level) ?? throw new InvalidOperationException($"There is no {type} arrow of level {level}.");

    public void Spend(int count)
    {
        if (!IsUnlimited()) amount = Math.Max(0, amount - count);
    }
}
