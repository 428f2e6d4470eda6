using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Tests.App;

public sealed class UtilitiesTest
{
    private static readonly DateTime monday = new(2026, 6, 1);

    [Test]
    public void TheNextResetIsAtTheStartOfTheNearestListedDay()
    {
        Assert.That(GameUtils.GetTimeToNextReset(monday.AddHours(15), [DayOfWeek.Friday, DayOfWeek.Tuesday]), Is.EqualTo(TimeSpan.FromHours(9)));
        Assert.That(GameUtils.GetTimeToNextReset(monday, [DayOfWeek.Monday]), Is.EqualTo(TimeSpan.FromDays(7)));
    }

    [TestCase(0, 0)]
    [TestCase(6, 0)]
    [TestCase(7, 1)]
    [TestCase(20, 2)]
    public void WeekdaysAreCountedWithoutTheFirstDay(int days, int mondays) =>
        Assert.That(GameUtils.CountWeekdaysBetween(monday.AddHours(20), monday.AddDays(days).AddHours(1), DayOfWeek.Monday), Is.EqualTo(mondays));

    [Test]
    public void TrajectoriesAndWindAreCalculatedCorrectly()
    {
        var offset = MathUtils.GetTrajectoryOffset(10, 1, 0, 9.8f, 0);
        Assert.That(
            (offset.X, offset.Y),
            Is.EqualTo((11.5f, -6.48f)).Using<(float X, float Y)>((a, b) => Math.Abs(a.X - b.X) < 1e-3 && Math.Abs(a.Y - b.Y) < 1e-3));
        Assert.That(MathUtils.GetApexHeight(10, MathF.PI / 2, 5), Is.EqualTo(10).Within(1e-4));

        var aero = new Aero { WindFactor = 0.1f, DirectWindFactor = 0.5f, AngleWindFactor = new() { [0] = 0.2f, [30] = 0.4f } };
        float tailwind = MathUtils.GetEffectiveWind(2, aero, true, 1);
        float headwind = MathUtils.GetEffectiveWind(2, aero, false, 1);
        float doubledTailwind = MathUtils.GetEffectiveWind(-2, aero, false, 2);
        Assert.That((tailwind, headwind, doubledTailwind), Is.EqualTo((1f, 1.8f, -2f)));

        float FactorAt(float angle)
        {
            aero.SetWindFactorByAim(angle);
            return aero.WindFactor;
        }
        Assert.That(new[] { FactorAt(45), FactorAt(10), FactorAt(-5) }, Is.EqualTo(new[] { 0.4f, 0.2f, 0.1f }));
    }

    [TestCase(0, 1, 90)]
    [TestCase(0, -1, -90)]
    [TestCase(-1, 0, -180)]
    [TestCase(1, 0, 0)]
    [TestCase(0, 0, 0)]
    public void AnglesAreSigned(float x, float y, float degrees) => Assert.That(MathUtils.GetSignedAngle(new Vector2(x, y)), Is.EqualTo(degrees).Within(1e-3));

    [Test]
    public void ItemsArePickedInProportionToTheirWeights()
    {
        Rnd.Seed(1);
        int[] picks = [.. Enumerable.Range(0, 3000).Select(_ => MathUtils.GetRandomIndex([0.1f, 0.2f, 0.7f]))];
        Assert.That(new[] { 0, 1, 2 }.Select(index => picks.Count(pick => pick == index) / 3000.0), Is.EqualTo(new[] { 0.1, 0.2, 0.7 }).Within(0.03));
        Assert.That(() => MathUtils.GetRandomIndex([0.5f, 0.4f]), Throws.ArgumentException);
        Assert.That(Enumerable.Range(0, 100).Select(_ => new[] { 0, 1, 0 }.RandomElementByWeight(weight => weight)), Is.All.EqualTo(1));
        Assert.That(MathUtils.GetShuffledRange(9, 2), Is.EquivalentTo(Enumerable.Range(2, 7)).And.Not.Ordered);
    }
}
