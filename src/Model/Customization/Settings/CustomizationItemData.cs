using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Texts;

namespace Kelthorn.Customization;

/// <summary>What all items have in common.</summary>
public abstract record CustomizationItemData
{
    [TextKey] public required string LocalizationKey { get; init; }

    /// <summary>NoType for the entry that stands for wearing nothing.</summary>
    public required RarityType Rarity { get; init; }

    [SpriteName] public required string Sprite { get; init; }

    /// <summary>How to get it where it can't be bought; else empty.</summary>
    [TextKey] public required string LockedCode { get; init; }

    [JsonIgnore] public abstract CustomizeItemType CustomizationItemType { get; }

    [JsonIgnore] public abstract string Name { get; }

    /// <summary>Its number within its kind; of dust the amount.</summary>
    [JsonIgnore] public abstract int BaseType { get; }

    /// <summary>How the player stands to it; nothing for dust.</summary>
    [JsonIgnore] public CustomizationItemState? BaseState => ProfileManager.Profile.CustomizationProfile.GetState(CustomizationItemType, BaseType);

    public bool IsOwned() => ProfileManager.Profile.CustomizationProfile.IsOwned(CustomizationItemType, BaseType);

    /// <summary>A phrase has no other name than what it says.</summary>
    public string GetLocalizedName() => Localization.Get(LocalizationKey);

    /// <summary>Such as "Rare hat".</summary>
    public string GetLocalizedKind() => Localization.Get($"lbl_{(RarityType)Math.Max(0, (int)Rarity)}_{CustomizationItemType}");

    /// <summary>A line about it. Phrases speak for themselves.</summary>
    public string GetDescription() => CustomizationItemType == CustomizeItemType.Phrase ? "" : Localization.Get($"{LocalizationKey}_descr");
}

/// <typeparam name="T">The numbers of the kind's items.</typeparam>
public abstract record CustomizationItemData<T> : CustomizationItemData where T : struct, Enum
{
    public required T Type { get; init; }

    [JsonIgnore] public override string Name => Type.ToString();

    [JsonIgnore] public override int BaseType => Convert.ToInt32(Type);
}
