using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>The arrows of one kind that an archer has in a battle.</summary>
/// <param name="amount">Below 0 for as many as he likes.</param>
public sealed class ArrowTypeLevel(ArrowheadType type, int level, int amount)
{
    private int amount = amount;
    private CloudArrowType? typeConfig;
    private CloudArrowLevel? levelConfig;

    public ArrowheadType ArrowType => type;

    /// <summary>Shot so far.</summary>
    public int Shots { get; set; }

    public int GetLevel() => level;

    public int GetAmount() => amount;

    public bool IsUnlimited() => amount < 0;

    public CloudArrowType GetArrowTypeConfig() => typeConfig ??= ConfigProvider.GetCloudArrowConfig().GetArrowType(type) ?? throw new UnsupportedValueException(type);

    public CloudArrowLevel GetLevelConfig() =>
        levelConfig ??= GetArrowTypeConfig().GetLevel(level) ?? throw new InvalidOperationException($"There is no {type} arrow of level {level}.");

    public void Spend(int count)
    {
        if (!IsUnlimited()) amount = Math.Max(0, amount - count);
    }
}
