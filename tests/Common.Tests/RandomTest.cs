namespace Morvek.Common.Tests;

public sealed class RandomTest
{
    private enum Kind { A = 1, B = 2, Below = -1 }

    [SetUp]
    public void SetUp() => Rnd.Seed(1);

    private static T[] Many<T>(Func<T> draw) => [.. Enumerable.Range(0, 3000).Select(_ => draw())];

    [Test]
    public void DrawsStayWithinTheirEnds()
    {
        Assert.That(Many(() => Rnd.Random(new Pair<int, int>(2, 4))).Distinct(), Is.EquivalentTo(new[] { 2, 3, 4 }));
        Assert.That(Many(() => Rnd.Random(2, 4)).Distinct(), Is.EquivalentTo(new[] { 2, 3 }));
        Assert.That(Many(() => Rnd.Random(0, 3, except: 1)).Distinct(), Is.EquivalentTo(new[] { 0, 2 }));
        Assert.That(Many(() => Rnd.RandomEven(0, 10)).Distinct(), Is.EquivalentTo(new[] { 0, 2, 4, 6, 8 }));
        Assert.That(Many(() => Rnd.RandomOdd(0, 10)).Distinct(), Is.EquivalentTo(new[] { 1, 3, 5, 7, 9 }));
        foreach (var curve in Enum.GetValues<Dependence>()) Assert.That(Many(() => Rnd.RandomNonLinear(-1, 3, curve)), Is.All.InRange(-1f, 3f));
        Assert.That((Many(() => Rnd.Chance(1)), Many(() => Rnd.Chance(0))), Is.EqualTo((Many(() => true), Many(() => false))));
    }

    [Test]
    public void PicksAreFairAndInOrder()
    {
        int[] numbers = [1, 2, 3, 4, 5];
        var picks = Many(() => numbers.TakeRandom(2));
        Assert.That(picks, Is.All.Count.EqualTo(2).And.All.Ordered.And.All.Unique);
        Assert.That(picks.Count(pick => pick.Contains(5)), Is.EqualTo(1200).Within(120));
        Assert.That(numbers.TakeRandom(9), Is.EqualTo(numbers));
        Assert.That((Array.Empty<float>().GetRandomElement(), new HashSet<string>().GetRandomElement()), Is.EqualTo((0f, (string?)null)));

        Assert.That(Many(() => EnumRandomizer.RandomEnumValue(Kind.A)).Distinct(), Is.EquivalentTo(new[] { Kind.B, Kind.Below }));
        var weights = new Dictionary<Kind, int> { [Kind.A] = 1, [Kind.B] = 1 };
        Assert.That(Many(weights.RandomEnumValueByWeight).Count(kind => kind == Kind.A), Is.EqualTo(2000).Within(150));
        Assert.That(() => new Dictionary<Kind, int>().RandomEnumValueByWeight(), Throws.ArgumentException);
    }
}
