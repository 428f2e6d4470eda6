using Kelthorn.Tools.Online;

namespace Kelthorn.Tools.Tests;

public sealed class SightComparisonTests
{
    /// <summary>Speed of everything that is seen or heard, in world units per second.</summary>
    private const float Speed = 3;

    /// <summary>In the other game, a bird that started at x = 1 is visible from 3 s to 5 s, and a single hit can be heard.</summary>
    [TestCase("Bird", 3, 5, 2, false, TestName = "A bird that is a little further away is the same")]
    [TestCase("Bird", 3, 5, 4, true, TestName = "A bird in another place is a difference")]
    [TestCase("Bird", 3, 3.1f, 4, false, TestName = "A bird that is in another place for a moment is no difference")]
    [TestCase("sound Hit", 3, 3, 0, true, TestName = "A sound that is heard once more is a difference")]
    [TestCase("sound Hit", 3.2f, 3.2f, 0, false, TestName = "Two sounds that can be heard as one are no difference")]
    [TestCase("Crate", 9.2f, 10, 0, false, TestName = "Nothing is compared right before the end")]
    [TestCase("Crate", 12, 14, 0, false, TestName = "Nothing is compared after the other game has ended")]
    public void ReportsWhatOnlyOnePlayerNotices(string what, float from, float to, float x, bool isReported)
    {
        Sight[] shared = [.. Watch("Archer", 0, 10, 0), .. Watch("sound Hit", 3.5f, 3.5f, 0)];
        var missing = SightComparison.FindMissing(Sort([.. shared, .. Watch(what, from, to, x)]), Sort([.. shared, .. Watch("Bird", 3, 5, 1)]));
        Assert.That(missing.Select(static sight => sight.What), Is.EqualTo(isReported ? [what] : Array.Empty<string>()));
    }

    private static IEnumerable<Sight> Watch(string what, float from, float to, float x)
    {
        for (float time = from; time <= to; time += 0.1f) yield return new(Turn: 1, time, what, State: "", x + Speed * time, 0);
    }

    private static Sight[] Sort(Sight[] sights) => [.. sights.OrderBy(static sight => sight.Time)];
}
