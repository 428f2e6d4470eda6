namespace Kelthorn.Shop;

/// <summary>Settings of an offer, including which offer follows it.</summary>
public abstract record AbstractOfferMetadata
{
    public required string Id { get; init; }

    /// <summary>ID of the offer that follows if the player buys this one, or empty for none.</summary>
    public string IfBoughtNextAbstractOfferMetadata { get => field ?? ""; init; }

    /// <summary>ID of the offer that follows if the player doesn't buy this one, or empty for none.</summary>
    public string IfNotBoughtNextAbstractOfferMetadata { get => field ?? ""; init; }
}

/// <summary>Settings of a regular offer. Its contents are picked at random each time the offer is created.</summary>
public sealed record BasicOfferMetadata : AbstractOfferMetadata
{
    /// <summary>ID of the <see cref="SpendingCascade"/> that defines the possible contents and prices.</summary>
    public required string Cascade { get; init; }
}
