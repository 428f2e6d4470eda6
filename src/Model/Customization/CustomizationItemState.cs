using Kelthorn.Profile;
using PolyType;

namespace Kelthorn.Customization;

/// <summary>How the player stands to one item. Whoever changes it needn't tell anybody.</summary>
public abstract class CustomizationItemState(CustomizeItemType kind, bool unlocked, bool seen)
{
    [PropertyShape] private bool unlocked = unlocked;
    [PropertyShape] private bool seen = seen;
    [PropertyShape] private bool wasShownInPreviousDustShops;
    [PropertyShape] private bool wasShownInPreviousGemsShops;
    [PropertyShape] private bool bought;

    [PropertyShape(Ignore = true)] public CustomizeItemType CustomizationItemType { get; } = kind;

    /// <summary>The item's number within its kind.</summary>
    [PropertyShape(Ignore = true)] public abstract int Type { get; }

    /// <summary>The player owns it.</summary>
    [PropertyShape(Ignore = true)] public bool Unlocked { get => unlocked; set => Change(ref unlocked, value); }

    /// <summary>No longer new to him.</summary>
    [PropertyShape(Ignore = true)] public bool Seen { get => seen; set => Change(ref seen, value); }

    [PropertyShape(Ignore = true)]
    public bool WasShownInPreviousDustShops { get => wasShownInPreviousDustShops; set => Change(ref wasShownInPreviousDustShops, value); }

    [PropertyShape(Ignore = true)]
    public bool WasShownInPreviousGemsShops { get => wasShownInPreviousGemsShops; set => Change(ref wasShownInPreviousGemsShops, value); }

    /// <summary>In the shop.</summary>
    [PropertyShape(Ignore = true)] public bool Bought { get => bought; set => Change(ref bought, value); }

    private static void Change(ref bool flag, bool value)
    {
        if (flag == value) return;
        flag = value;
        ProfileManager.NotifyCustomizationChanged();
    }
}

/// <typeparam name="T">The numbers of the kind's items.</typeparam>
public abstract class CustomizationItemState<T>(CustomizeItemType kind, T type, bool unlocked, bool seen) : CustomizationItemState(kind, unlocked, seen)
    where T : struct, Enum
{
    public T type { get; set; } = type;

    [PropertyShape(Ignore = true)] public override int Type => Convert.ToInt32(type);
}

public sealed class HatState(HatType type, bool unlocked = false, bool seen = true) : CustomizationItemState<HatType>(CustomizeItemType.Hat, type, unlocked, seen);

public sealed class GlassesState(GlassesType type, bool unlocked = false, bool seen = true) : CustomizationItemState<GlassesType>(CustomizeItemType.Glasses, type, unlocked, seen);

public sealed class BeardState(BeardType type, bool unlocked = false, bool seen = true) : CustomizationItemState<BeardType>(CustomizeItemType.Beard, type, unlocked, seen);

public sealed class BowState(BowType type, bool unlocked = false, bool seen = true) : CustomizationItemState<BowType>(CustomizeItemType.Bow, type, unlocked, seen);

public sealed class StickerState(StickerType type, bool unlocked = false, bool seen = true) : CustomizationItemState<StickerType>(CustomizeItemType.Sticker, type, unlocked, seen);

public sealed class EmojiState(EmojiType type, bool unlocked = false, bool seen = true) : CustomizationItemState<EmojiType>(CustomizeItemType.Emoji, type, unlocked, seen);

public sealed class PhraseState(PhraseType type, bool unlocked = false, bool seen = true) : CustomizationItemState<PhraseType>(CustomizeItemType.Phrase, type, unlocked, seen);
