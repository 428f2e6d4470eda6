using Kelthorn.Customization;

namespace Kelthorn.Shop;

/// <summary>An offer as the player sees it: what is in it, what it costs, how long it lasts.</summary>
public sealed class OfferRuntimeData
{
    /// <summary>The settings that it was made from.</summary>
    public string metadataId { get; set; } = "";

    public string uiConfigId { get; set; } = "";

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

    /// <summary>US dollars.</summary>
    public float price { get; set; }

    /// <summary>How much more than its price it holds.</summary>
    public float multiplier { get; set; }

    public int lastUsedMultiplierPool { get; set; }

    public RewardDistributionOptions? rewardDistribution { get; set; }

    /// <summary>The key of its title.</summary>
    public string caption { get; set; } = "";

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
}
