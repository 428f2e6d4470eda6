using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;

namespace Kelthorn.Shop;

/// <summary>Settings of an offer with fixed contents.</summary>
public sealed record SpecialOfferMetadata : AbstractOfferMetadata
{
    /// <summary>Local time when the offer becomes available. Not needed for endless offers or a new player's first offer.</summary>
    public SerializedDateTime? Trigger { get; init; }

    /// <summary>ID of the store product (<see cref="OfferLot"/>) that the offer is sold as, which determines the price.</summary>
    public required string PurchaseData { get; init; }

    /// <summary>The main reward, or null if it is a customisation item.</summary>
    public OfferResource? MainResource { get; init; }

    public IReadOnlyList<OfferResource> SecondaryResources { get => field ?? []; init; }

    public IReadOnlyList<BowType> Bows { get => field ?? []; init; }

    public IReadOnlyList<HatType> Hats { get => field ?? []; init; }

    public IReadOnlyList<GlassesType> Glasses { get => field ?? []; init; }

    public IReadOnlyList<BeardType> Beards { get => field ?? []; init; }

    public IReadOnlyList<StickerType> Stickers { get => field ?? []; init; }

    /// <summary>Whether the offer stays available until the player buys it.</summary>
    public bool Endless { get; init; }

    /// <summary>How long the offer is available, in hours.</summary>
    public required float Duration { get; init; }

    /// <summary>Pause between this offer and the next one, in hours.</summary>
    public required float Delay { get; init; }

    [TextKey] public required string OfferCaption { get; init; }

    /// <summary>Whether the offer is currently available.</summary>
    [JsonIgnore] public bool IsTriggered =>
        Endless || (Trigger is { } start && TimeManager.Now >= start.DateTime && TimeManager.Now < start.DateTime.AddHours(Duration));

    [JsonIgnore] public IEnumerable<OfferResource> Resources => MainResource is { } main ? [main, .. SecondaryResources] : SecondaryResources;

    [JsonIgnore] public IEnumerable<SkinObject> Skins => OfferSkins.Of(Bows, Hats, Glasses, Beards, Stickers);
}

public readonly record struct OfferResource(OfferResourceType ResType, int Count);
