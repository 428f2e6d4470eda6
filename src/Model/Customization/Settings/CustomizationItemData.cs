using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Texts;

namespace Kelthorn.Customization;

/// <summary>An item that players can wear, put on their flag or send during a battle.</summary>
public abstract record CustomizationItemData
{
    [TextKey] public required string LocalizationKey { get; init; }

    /// <summary>Rarity of the item, or NoType for placeholders such as <see cref="HatType.NoHat"/>.</summary>
    public required RarityType Rarity { get; init; }

    [SpriteName] public required string Sprite { get; init; }

    /// <summary>Text key of the hint that explains how to get the item. Empty if the shop sells it.</summary>
    [TextKey] public required string LockedCode { get; init; }

    [JsonIgnore] public abstract CustomizeItemType CustomizationItemType { get; }

    [JsonIgnore] public abstract string Name { get; }

    /// <summary>Numeric item ID, unique among items of the same kind. For dust, this is the amount.</summary>
    [JsonIgnore] public abstract int BaseType { get; }

    /// <summary>Saved state of the item, or null for dust.</summary>
    [JsonIgnore] public CustomizationItemState? BaseState => ProfileManager.Profile.CustomizationProfile.GetState(CustomizationItemType, BaseType);

    public bool IsOwned() => ProfileManager.Profile.CustomizationProfile.IsOwned(CustomizationItemType, BaseType);

    /// <summary>Returns the name of the item in the player's language. For a phrase, this is the phrase itself.</summary>
    public string GetLocalizedName() => Localization.Get(LocalizationKey);

    /// <summary>Returns the rarity and kind in the player's language, such as "Rare hat".</summary>
    public string GetLocalizedKind() => Localization.Get($"lbl_{(RarityType)Math.Max(0, (int)Rarity)}_{CustomizationItemType}");

    /// <summary>Returns a short description in the player's language, or an empty string for phrases.</summary>
    public string GetDescription() => CustomizationItemType == CustomizeItemType.Phrase ? "" : Localization.Get($"{LocalizationKey}_descr");
}

/// <summary>Base class for the data of one kind of customisation item, such as hats.</summary>
/// <typeparam name="T">Enum that contains the item IDs, such as <see cref="HatType"/>.</typeparam>
public abstract record CustomizationItemData<T> : CustomizationItemData where T : struct, Enum
{
    public required T Type { get; init; }

    [JsonIgnore] public override string Name => Type.ToString();

    [JsonIgnore] public override int BaseType => Convert.ToInt32(Type);
}
