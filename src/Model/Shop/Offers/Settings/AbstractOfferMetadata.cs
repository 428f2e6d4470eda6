namespace Kelthorn.Shop;

/// <summary>Settings of an offer. Offers can form a chain, in which each one names the offers that can follow it.</summary>
public abstract record AbstractOfferMetadata
{
    public required string Id { get; init; }

    /// <summary>ID of the offer that follows if the player buys this one, or empty for none.</summary>
    public string IfBoughtNextAbstractOfferMetadata { get => field ?? ""; init; }

    /// <summary>ID of the offer that follows if the player doesn't buy this one, or empty for none.</summary>
    public string IfNotBoughtNextAbstractOfferMetadata { get => field ?? ""; init; }
}

/// <summary>An offer with random contents. They are picked again each time the offer is created.</summary>
public sealed record BasicOfferMetadata : AbstractOfferMetadata
{
    /// <summary>ID of the <see cref="SpendingCascade"/> that defines the possible contents and prices.</summary>
    public required string Cascade { get; init; }
}
