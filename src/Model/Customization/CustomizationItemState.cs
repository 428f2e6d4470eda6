using Kelthorn.Profile;
using PolyType;

namespace Kelthorn.Customization;

/// <summary>
/// Saved state of a customisation item, such as whether the player owns it. Each change raises <see
/// cref="ProfileManager.CustomizationChanged"/>.
/// </summary>
public abstract class CustomizationItemState(CustomizeItemType kind, bool unlocked, bool seen)
{
    [PropertyShape] private bool unlocked = unlocked;
    [PropertyShape] private bool seen = seen;
    [PropertyShape] private bool wasShownInPreviousDustShops;
    [PropertyShape] private bool wasShownInPreviousGemsShops;
    [PropertyShape] private bool bought;

    [PropertyShape(Ignore = true)] public CustomizeItemType CustomizationItemType { get; } = kind;

    /// <summary>ID of the item, unique within its kind.</summary>
    [PropertyShape(Ignore = true)] public abstract int Type { get; }

    /// <summary>Whether the player owns the item.</summary>
    [PropertyShape(Ignore = true)] public bool Unlocked { get => unlocked; set => Change(ref unlocked, value); }

    /// <summary>Whether the player has already looked at the item. Until then, the item is marked as new.</summary>
    [PropertyShape(Ignore = true)] public bool Seen { get => seen; set => Change(ref seen, value); }

    /// <summary>
    /// Whether the shop has already offered the item for dust. Reset once all items of the same rarity have been offered.
    /// </summary>
    [PropertyShape(Ignore = true)]
    public bool WasShownInPreviousDustShops { get => wasShownInPreviousDustShops; set => Change(ref wasShownInPreviousDustShops, value); }

    /// <summary>
    /// Whether the shop has already offered the item for gems. Reset once all items of the same rarity have been offered.
    /// </summary>
    [PropertyShape(Ignore = true)]
    public bool WasShownInPreviousGemsShops { get => wasShownInPreviousGemsShops; set => Change(ref wasShownInPreviousGemsShops, value); }

    /// <summary>Whether the player bought the item in the shop.</summary>
    [PropertyShape(Ignore = true)] public bool Bought { get => bought; set => Change(ref bought, value); }

    private static void Change(ref bool flag, bool value)
    {
        if (flag == value) return;
        flag = value;
        ProfileManager.NotifyCustomizationChanged();
    }
}

/// <summary>Saved state of a customisation item, with the item's ID as an enum value.</summary>
/// <typeparam name="T">Enum that contains the item IDs, such as <see cref="HatType"/>.</typeparam>
public abstract class CustomizationItemState<T>(CustomizeItemType kind, T type, bool unlocked, bool seen) : CustomizationItemState(kind, unlocked, seen)
    where T : struct, Enum
{
    public T type { get; set; } = type;

    [PropertyShape(Ignore = true)] public override int Type => Convert.ToInt32(type);
}

public sealed class HatState(HatType type, bool unlocked = false, bool seen = true)
    : CustomizationItemState<HatType>(CustomizeItemType.Hat, type, unlocked, seen);

public sealed class GlassesState(GlassesType type, bool unlocked = false, bool seen = true)
    : CustomizationItemState<GlassesType>(CustomizeItemType.Glasses, type, unlocked, seen);

public sealed class BeardState(BeardType type, bool unlocked = false, bool seen = true)
    : CustomizationItemState<BeardType>(CustomizeItemType.Beard, type, unlocked, seen);

public sealed class BowState(BowType type, bool unlocked = false, bool seen = true)
    : CustomizationItemState<BowType>(CustomizeItemType.Bow, type, unlocked, seen);

public sealed class StickerState(StickerType type, bool unlocked = false, bool seen = true)
    : CustomizationItemState<StickerType>(CustomizeItemType.Sticker, type, unlocked, seen);

public sealed class EmojiState(EmojiType type, bool unlocked = false, bool seen = true)
    : CustomizationItemState<EmojiType>(CustomizeItemType.Emoji, type, unlocked, seen);

public sealed class PhraseState(PhraseType type, bool unlocked = false, bool seen = true)
    : CustomizationItemState<PhraseType>(CustomizeItemType.Phrase, type, unlocked, seen);
