/*
 * Checks the Rnd helpers and random picks by drawing 3000 values per check and comparing the
 * distinct results or their frequency. SetUp seeds the shared generator before each test, so that
 * the draws are repeatable.
 */
namespace Morvek.Common.Tests;

public sealed class RandomTest
{
    private enum Kind { A = 1, B = 2, Below = -1 }

    [SetUp]
    public void SetUp() => Rnd.Seed(1);

    private static T[] DrawMany<T>(Func<T> draw) => [.. Enumerable.Range(0, 3000).Select(_ => draw())];

    [Test]
    public void RandomNumbersStayWithinTheirRange()
    {
        // The upper bound of a pair is included, whereas the overload with two integers below
        // excludes it.
        Assert.That(DrawMany(() => Rnd.Random(new Pair<int, int>(2, 4))).Distinct(), Is.EquivalentTo(new[] { 2, 3, 4 }));
        Assert.That(DrawMany(() => Rnd.Random(2, 4)).Distinct(), Is.EquivalentTo(new[] { 2, 3 }));
        Assert.That(DrawMany(() => Rnd.Random(0, 3, except: 1)).Distinct(), Is.EquivalentTo(new[] { 0, 2 }));
        Assert.That(DrawMany(() => Rnd.RandomEven(0, 10)).Distinct(), Is.EquivalentTo(new[] { 0, 2, 4, 6, 8 }));
        Assert.That(DrawMany(() => Rnd.RandomOdd(0, 10)).Distinct(), Is.EquivalentTo(new[] { 1, 3, 5, 7, 9 }));
        foreach (var curve in Enum.GetValues<Dependence>()) Assert.That(DrawMany(() => Rnd.RandomNonLinear(-1, 3, curve)), Is.All.InRange(-1f, 3f));
        Assert.That((DrawMany(() => Rnd.Chance(1)), DrawMany(() => Rnd.Chance(0))), Is.EqualTo((DrawMany(() => true), DrawMany(() => false))));
    }

    [Test]
    public void RandomPicksAreFairAndKeepTheirOrder()
    {
        int[] numbers = [1, 2, 3, 4, 5];
        var picks = DrawMany(() => numbers.TakeRandom(2));
        // A pick holds different elements in the order of the source, so it can be compared with
        // the source directly.
        Assert.That(picks, Is.All.Count.EqualTo(2).And.All.Ordered.And.All.Unique);
        // Two of five numbers are picked, so each should appear in 2/5 of 3000 picks, which is
        // 1200.
        Assert.That(picks.Count(pick => pick.Contains(5)), Is.EqualTo(1200).Within(120));
        // A request for more elements than there are returns all of them.
        Assert.That(numbers.TakeRandom(9), Is.EqualTo(numbers));
        Assert.That((Array.Empty<float>().GetRandomElement(), new HashSet<string>().GetRandomElement()), Is.EqualTo((0f, (string?)null)));

        // The argument is the value to leave out, so A must not appear.
        Assert.That(DrawMany(() => EnumRandomizer.RandomEnumValue(Kind.A)).Distinct(), Is.EquivalentTo(new[] { Kind.B, Kind.Below }));
        var weights = new Dictionary<Kind, int> { [Kind.A] = 1, [Kind.B] = 1 };
        Assert.That(DrawMany(weights.RandomEnumValueByWeight).Count(kind => kind == Kind.A), Is.EqualTo(2000).Within(150));
        Assert.That(() => new Dictionary<Kind, int>().RandomEnumValueByWeight(), Throws.ArgumentException);
    }
}
