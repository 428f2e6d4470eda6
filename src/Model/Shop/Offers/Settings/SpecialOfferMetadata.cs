using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;

namespace Kelthorn.Shop;

/// <summary>An offer that somebody has thought out.</summary>
public sealed record SpecialOfferMetadata : AbstractOfferMetadata
{
    /// <summary>From then on there is one, as long as it lasts; not needed for what stays until it is bought.</summary>
    public SerializedDateTime? Trigger { get; init; }

    /// <summary>The lot that it is sold as.</summary>
    public required string PurchaseData { get; init; }

    /// <summary>Null if the main thing is one to wear or a sticker.</summary>
    public OfferResource? MainResource { get; init; }

    public IReadOnlyList<OfferResource> SecondaryResources { get => field ?? []; init; }

    public IReadOnlyList<BowType> Bows { get => field ?? []; init; }

    public IReadOnlyList<HatType> Hats { get => field ?? []; init; }

    public IReadOnlyList<GlassesType> Glasses { get => field ?? []; init; }

    public IReadOnlyList<BeardType> Beards { get => field ?? []; init; }

    public IReadOnlyList<StickerType> Stickers { get => field ?? []; init; }

    /// <summary>It stays until it is bought.</summary>
    public bool Endless { get; init; }

    /// <summary>Hours.</summary>
    public required float Duration { get; init; }

    /// <summary>Hours until another may follow.</summary>
    public required float Delay { get; init; }

    [TextKey] public required string OfferCaption { get; init; }

    [JsonIgnore] public bool IsTriggered => Endless || (Trigger is { } start && TimeManager.Now >= start.DateTime && TimeManager.Now < start.DateTime.AddHours(Duration));

    [JsonIgnore] public IEnumerable<OfferResource> Resources => MainResource is { } main ? [main, .. SecondaryResources] : SecondaryResources;

    [JsonIgnore] public IEnumerable<SkinObject> Skins => OfferSkins.Of(Bows, Hats, Glasses, Beards, Stickers);
}

public readonly record struct OfferResource(OfferResourceType ResType, int Count);
