using Kelthorn.Arrows;
using Kelthorn.Rewards;

namespace Kelthorn.Ui;

/// <summary>Identifies a rarity colour by its purpose and its rarity.</summary>
public readonly record struct RaritySlot(RarityColorKind Kind, RarityType Rarity)
{
    public RaritySlot(RarityColorKind kind, QuiverSlotType slotType) : this(kind, RarityOf(slotType)) { }

    private static RarityType RarityOf(QuiverSlotType slotType) => slotType switch
    {
        QuiverSlotType.Locked or QuiverSlotType.Random or QuiverSlotType.Normal => RarityType.Normal,
        QuiverSlotType.Rare => RarityType.Rare,
        QuiverSlotType.Epic => RarityType.Epic,
        _ => throw new ArgumentOutOfRangeException(nameof(slotType), slotType, null),
    };
}
