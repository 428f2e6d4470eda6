namespace Kelthorn.Shop;

public sealed class OfferResourceData
{
    public OfferResourceType resType { get; set; } = OfferResourceType.None;

    public int count { get; set; }

    public bool isMainResource { get; set; }
}
