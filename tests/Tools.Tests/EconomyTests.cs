using Kelthorn.Rewards;
using Kelthorn.Shop;

namespace Kelthorn.Tools.Tests;

public class EconomyTests
{
    [Test]
    public void OffersCountCardsAsAllOthersDo() => Assert.That(Numbers(typeof(ResourceType)).Except(Numbers(typeof(OfferResourceType))), Is.EqualTo(new[] { "TokenBP 54" }));

    private static IEnumerable<string> Numbers(Type names) => Enum.GetValues(names).Cast<Enum>().Select(static name => $"{name} {name:D}");
}
