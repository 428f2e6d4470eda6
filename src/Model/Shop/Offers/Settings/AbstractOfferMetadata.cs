namespace Kelthorn.Shop;

/// <summary>What offers are made from. Those that follow each other form a chain.</summary>
public abstract record AbstractOfferMetadata
{
    public required string Id { get; init; }

    /// <summary>Empty if nothing follows.</summary>
    public string IfBoughtNextAbstractOfferMetadata { get => field ?? ""; init; }

    public string IfNotBoughtNextAbstractOfferMetadata { get => field ?? ""; init; }
}

/// <summary>What is in it is drawn anew each time.</summary>
public sealed record BasicOfferMetadata : AbstractOfferMetadata
{
    public required string Cascade { get; init; }
}
