using Kelthorn.Rewards;
using Kelthorn.Shop;

namespace Kelthorn.Tools.Tests;

public class EconomyTests
{
    [Test]
    public void OffersUseTheSameNumbersForResources() => Assert.That(
        GetNamesAndNumbers(typeof(ResourceType)).Except(GetNamesAndNumbers(typeof(OfferResourceType))),
        Is.EqualTo(new[] { "TokenBP 54" }));

    private static IEnumerable<string> GetNamesAndNumbers(Type enumType) => Enum.GetValues(enumType).Cast<Enum>().Select(static name => $"{name} {name:D}");
}
