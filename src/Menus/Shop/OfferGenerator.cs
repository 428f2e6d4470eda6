using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>Will put offers together; so far there are none.</summary>
public sealed class OfferGenerator : StrictSingleton<OfferGenerator>
{
    protected override void OnInit() => Object.Keep();
}
