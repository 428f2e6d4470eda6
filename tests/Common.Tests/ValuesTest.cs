/*
 * Checks small value types and extension methods for flags, frame rates, integers, vectors, areas
 * and the transform hierarchy. Most cases sit at a boundary, such as a wrapped index, the smallest
 * integer or the edge of an area. Only the hierarchy test needs a stage.
 */
using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common.Tests;

public sealed class ValuesTest
{
    [Test]
    public void ABitMaskHoldsThirtyTwoFlags()
    {
        var mask = new BitMask(true);
        mask.RemoveFlag(9);
        // Clearing a flag that is already clear must leave it clear instead of toggling it.
        mask[9] = false;
        Assert.That((int)mask, Is.EqualTo(~(1 << 9)));
        Assert.That(mask.ToBitArray().Count(flag => flag), Is.EqualTo(31));
        mask = new BitMask(1, 31);
        // Index 33 wraps to flag 1 and -1 to flag 31, the two that are set.
        Assert.That((mask[33], mask[-1], mask[0]), Is.EqualTo((true, true, false)), "an index wraps around after 31");
    }

    [Test]
    public void TheFrameRateIsReportedOncePerInterval()
    {
        List<float> rates = [];
        var counter = new FPSCounter(0.5f);
        counter.Refresh_Event += rates.Add;
        // Nine updates last 1.125 seconds, which completes two intervals of four updates each: 4 /
        // 0.5 = 8. The ninth belongs to an unfinished interval.
        for (int i = 0; i < 9; i++) counter.Update(0.125f);
        Assert.That(rates, Is.EqualTo(new[] { 8f, 8f }));
    }

    /// <summary>
    /// Zero has one digit and a sign doesn't count. The smallest integer has no positive
    /// counterpart in an int, so simple negation would not work for it.
    /// </summary>
    [TestCase(0, 1)]
    [TestCase(9, 1)]
    [TestCase(10, 2)]
    [TestCase(-250, 3)]
    [TestCase(int.MinValue, 10)]
    public void DigitsAreCounted(int number, int digits) => Assert.That(number.Digits(), Is.EqualTo(digits));

    /// <summary>
    /// For example, -2.6 + 0.5 is -2.1, which becomes -2 when the fraction is dropped.
    /// </summary>
    [TestCase(2.5f, 3)]
    [TestCase(-2.5f, -2)]
    [TestCase(-2.6f, -2)]
    [TestCase(-0.7f, 0)]
    public void RoundAddsAHalfAndDropsTheFraction(float value, int expected) => Assert.That(value.Round(), Is.EqualTo(expected));

    [Test]
    public void VectorAndAreaHelpersReturnTheRightValues()
    {
        var v = new Vector2(1, 2);
        // The capital letters name the components taken from the vector, and the small one
        // receives the 7. Reading the same two axes must return the original.
        Assert.That(new[] { v.To_XYz(7).XY(), v.To_XyZ(7).XZ(), v.To_xYZ(7).YZ() }, Is.All.EqualTo(v));
        Assert.That(Vector2.Distance(v.Rotate(90), new(-2, 1)), Is.LessThan(1e-6f));

        var area = new Area(0, 0, 4, 2);
        // The size doubles to 8 x 4. The pivot of 1 puts all the extra width on the left, 0 - 4 =
        // -4, and 0.5 puts half of the extra height below, 0 - 1 = -1.
        Assert.That(area.Expand(new(2, 2), new(1, 0.5f), multiplicative: true), Is.EqualTo(new Area(-4, -1, 8, 4)));
        // The lower edge belongs to the area, but the upper edge at x = 4 doesn't.
        Assert.That((new Vector2(0, 1).InBounds(area), new Vector2(4, 1).InBounds(area)), Is.EqualTo((true, false)));
    }

    [Test]
    public void DescendantsAreListedLevelByLevel()
    {
        using var stage = new HeadlessStage();
        var root = new SceneObject("root").Transform;
        var a = new SceneObject("a", root).Transform;
        var b = new SceneObject("b", root).Transform;
        var below = new SceneObject("below a", a).Transform;
        Assert.That(root.GetAllChildren(), Is.EqualTo(new[] { a, b, below }));
        // Level 0 is the transform itself, and a level beyond the root gives null.
        Assert.That((below.GetParent(0), below.GetParent(2), below.GetParent(3)), Is.EqualTo((below, root, (Transform?)null)));
    }
}
