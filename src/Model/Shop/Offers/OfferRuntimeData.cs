using Kelthorn.Content;
using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>An offer as the player sees it: what is in it, what it costs, how long it lasts.</summary>
public sealed partial class OfferRuntimeData
{
    /// <summary>The settings that it was made from.</summary>
    public string metadataId { get; set; } = "";

    public OfferResourceData mainResource { get; set; } = new();

    public List<OfferResourceData> secondaryResources { get; set; } = [];

    /// <summary>Only in the first profiles: hats, glasses and beards in one.</summary>
    public List<OldHatType>? hats { get; set; }

    public List<HatType>? hatsNew { get; set; }

    public List<GlassesType>? glasses { get; set; }

    public List<BeardType>? beards { get; set; }

    public List<BowType>? bows { get; set; }

    public List<StickerType>? stickers { get; set; }

    public DateTime created { get; set; }

    public DateTime purchaseTime { get; set; }

    /// <summary>Stays until it is bought.</summary>
    public bool endless { get; set; }

    /// <summary>Hours.</summary>
    public float duration { get; set; }

    public DurationPool durationPool { get; set; }

    /// <summary>Hours without an offer after this one.</summary>
    public float delay { get; set; }

    public DelayPool delayPool { get; set; }

    /// <summary>The product that is bought.</summary>
    public string productId { get; set; } = "";

    public PurchaseStatus purchaseStatus { get; set; }

    /// <summary>Gems, or what a store for money makes of them.</summary>
    public float price { get; set; }

    public int lastUsedMultiplierPool { get; set; }

    /// <summary>The key of its title.</summary>
    public string caption { get; set; } = "";

    /// <summary>The player has looked at it.</summary>
    public bool isSeen { get; set; }

    /// <summary>Splits <see cref="hats"/> and counts stickers from 1.</summary>
    public void MigrateFrom_0_to_1()
    {
        foreach (var old in hats ?? [])
        {
            if (OldHats.Find(old) is not { } item) continue;
            if (item.SkinType == CustomizeItemType.Hat) (hatsNew ??= []).Add((HatType)item.SkinNum);
            if (item.SkinType == CustomizeItemType.Glasses) (glasses ??= []).Add((GlassesType)item.SkinNum);
            if (item.SkinType == CustomizeItemType.Beard) (beards ??= []).Add((BeardType)item.SkinNum);
        }
        hats = null;
        stickers = stickers?.ConvertAll(sticker => sticker + 1);
    }

    /// <summary>Keys are no longer given: others get what the settings have now, and what was drawn gets something for them that the offer doesn't hold yet.</summary>
    public void MigrateFrom_1_to_2()
    {
        OfferResourceData[] things = [mainResource, .. secondaryResources];
        var (offers, converter) = (SettingsProvider.GetInGameOfferManagerSettings(), SettingsProvider.GetInGameCurrencyConverterSettings());
        var metadata = offers.GetOfferMetadata(metadataId);
        if (metadata is SpecialOfferMetadata special)
        {
            mainResource = OfferResourceData.Of(special.MainResource);
            secondaryResources = [.. special.SecondaryResources.Select(static thing => OfferResourceData.Of(thing))];
            return;
        }
        foreach (var keys in things.Where(static thing => thing.resType == OfferResourceType.Keys))
        {
            float gems = converter.ResourceToGems(OfferResourceType.Keys, keys.count);
            var absent = metadata is BasicOfferMetadata basic && offers.GetCascade(basic.Cascade) is { } cascade
                ? cascade.AvailableResources.Where(type => type.AsResource() is not null && !things.Any(thing => thing.resType == type)).ToArray() : [];
            keys.resType = absent.Length > 0 ? absent.GetRandomElement() : OfferResourceType.Coins;
            keys.count = Math.Max(1, (int)MathF.Round(converter.GemsToResource(gems, keys.resType)));
        }
    }
}
