using Kelthorn.Profile;

namespace Kelthorn.Tests.Profile;

public sealed class ProfileComparisonTest
{
    private static readonly DateTime start = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>Each profile is written as its sittings: a letter for when one began, and how often something was earned in it.</summary>
    [TestCase("a2", "a2 b1", ProfileChoice.Copy, TestName = "Played on elsewhere")]
    [TestCase("a2 b1", "a2", ProfileChoice.Local, TestName = "Played on here")]
    [TestCase("a2", "a3", ProfileChoice.Copy, TestName = "The game died before this machine had the last save")]
    [TestCase("a2 b1", "a2 c1", ProfileChoice.Ask, TestName = "Played on at both")]
    [TestCase("a3", "a2 b1", ProfileChoice.Ask, TestName = "Played on here in a game that was left open")]
    [TestCase("a2", "b1", ProfileChoice.Ask, TestName = "Nothing in common")]
    [TestCase("a2 b1 c1", "a2 b1 d9", ProfileChoice.Ask, TestName = "More was earned there, but not the same")]
    [TestCase("", "b1", ProfileChoice.Copy, TestName = "A new player on a second machine")]
    public void WhereNothingIsLostNobodyIsAsked(string local, string copy, ProfileChoice choice)
    {
        var (here, there) = (Make(local, saved: 1), Make(copy, saved: 2));
        Assert.That(ProfileComparison.Choose(here, there, isSettled: false), Is.EqualTo(choice));
        here.SaveTime = start.AddDays(3);
        Assert.That(ProfileComparison.Choose(here, there, isSettled: false), Is.EqualTo(choice), "clocks don't matter");
    }

    [Test]
    public void OfTwoThatOnlyDifferInWhatWasLookedAtTheLaterOneIsPlayed()
    {
        Assert.That(ProfileComparison.Choose(Make("a2", saved: 1), Make("a2", saved: 2), isSettled: false), Is.EqualTo(ProfileChoice.Copy));
        Assert.That(ProfileComparison.Choose(Make("a2", saved: 2), Make("a2", saved: 1), isSettled: false), Is.EqualTo(ProfileChoice.Local));
    }

    [Test]
    public void WhoBeginsAnewReplacesNothing()
    {
        var anew = Make("b1", saved: 2);
        anew.PlayerId = "";
        Assert.That(ProfileComparison.Choose(anew, Make("a2", saved: 1), isSettled: true), Is.EqualTo(ProfileChoice.Leave));
    }

    private static ProfileData Make(string sittings, int saved) => new()
    {
        PlayerId = "me",
        CurrentTutorStep = sittings == "" ? 0 : 10,
        SaveTime = start.AddDays(saved),
        Lineage = new() { Sittings = [.. sittings.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static text => new Sitting(start.AddHours(text[0]), text[1] - '0'))] },
    };
}
