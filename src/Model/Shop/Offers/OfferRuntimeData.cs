using Kelthorn.Content;
using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>A bundle offered to the player at a special price, as saved in the profile.</summary>
public sealed partial class OfferRuntimeData
{
    /// <summary>ID of the <see cref="AbstractOfferMetadata"/> from which the offer was created.</summary>
    public string metadataId { get; set; } = "";

    public OfferResourceData mainResource { get; set; } = new();

    public List<OfferResourceData> secondaryResources { get; set; } = [];

    /// <summary>Hats, glasses and beards from the first version of the profile. Null in later versions.</summary>
    public List<OldHatType>? hats { get; set; }

    public List<HatType>? hatsNew { get; set; }

    public List<GlassesType>? glasses { get; set; }

    public List<BeardType>? beards { get; set; }

    public List<BowType>? bows { get; set; }

    public List<StickerType>? stickers { get; set; }

    public DateTime created { get; set; }

    public DateTime purchaseTime { get; set; }

    /// <summary>Whether the offer stays available until it is bought.</summary>
    public bool endless { get; set; }

    /// <summary>How long the offer lasts, in hours.</summary>
    public float duration { get; set; }

    public DurationPool durationPool { get; set; }

    /// <summary>Pause between this offer and the next one, in hours.</summary>
    public float delay { get; set; }

    public DelayPool delayPool { get; set; }

    /// <summary>ID of the store product that the offer is sold as.</summary>
    public string productId { get; set; } = "";

    public PurchaseStatus purchaseStatus { get; set; }

    /// <summary>Price in gems. A store that takes real money can charge a different price.</summary>
    public float price { get; set; }

    /// <summary>
    /// Index of the <see cref="SpendingCascade.AvailableMultiplierPools"/> entry that determined the value of the contents.
    /// </summary>
    public int lastUsedMultiplierPool { get; set; }

    /// <summary>Text key of the offer's title.</summary>
    public string caption { get; set; } = "";

    /// <summary>Whether the player has looked at the offer.</summary>
    public bool isSeen { get; set; }

    /// <summary>Splits <see cref="hats"/> into separate lists, and adds 1 to the sticker IDs, which used to start at 0.</summary>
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

    /// <summary>
    /// Replaces keys, which offers can no longer contain. Special offers get the contents from their current settings. In other offers,
    /// keys become a different resource of the same value.
    /// </summary>
    public void MigrateFrom_1_to_2()
    {
        OfferResourceData[] resources = [mainResource, .. secondaryResources];
        var offers = SettingsProvider.GetInGameOfferManagerSettings();
        var converter = SettingsProvider.GetInGameCurrencyConverterSettings();
        var metadata = offers.GetOfferMetadata(metadataId);

        if (metadata is SpecialOfferMetadata special)
        {
            mainResource = OfferResourceData.Of(special.MainResource);
            secondaryResources = [.. special.SecondaryResources.Select(static resource => OfferResourceData.Of(resource))];
            return;
        }

        foreach (var keys in resources.Where(static resource => resource.resType == OfferResourceType.Keys))
        {
            float gems = converter.ResourceToGems(OfferResourceType.Keys, keys.count);
            OfferResourceType[] absent = [];
            if (metadata is BasicOfferMetadata basic && offers.GetCascade(basic.Cascade) is { } cascade)
                absent = [.. cascade.AvailableResources.Where(type => type.AsResource() is not null && !resources.Any(resource => resource.resType == type))];
            keys.resType = absent.Length > 0 ? absent.GetRandomElement() : OfferResourceType.Coins;
            keys.count = Math.Max(1, (int)MathF.Round(converter.GemsToResource(gems, keys.resType)));
        }
    }
}
