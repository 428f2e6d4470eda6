using Kelthorn.Profile;

namespace Kelthorn.Tests.Profile;

public sealed class ProfileComparisonTest
{
    private static readonly DateTime start = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// In "a2 b1", each pair is a sitting of the profile. The letter stands for its start time, the digit is its number of gains.
    /// </summary>
    [TestCase("a2", "a2 b1", ProfileChoice.Copy, TestName = "Continued on the other machine")]
    [TestCase("a2 b1", "a2", ProfileChoice.Local, TestName = "Continued on this machine")]
    [TestCase("a2", "a3", ProfileChoice.Copy, TestName = "The game crashed before the last save reached this machine")]
    [TestCase("a2 b1", "a2 c1", ProfileChoice.Ask, TestName = "Continued on both machines")]
    [TestCase("a3", "a2 b1", ProfileChoice.Ask, TestName = "Continued on this machine in a game that was left open")]
    [TestCase("a2", "b1", ProfileChoice.Ask, TestName = "Unrelated profiles")]
    [TestCase("a2 b1 c1", "a2 b1 d9", ProfileChoice.Ask, TestName = "More progress on the other machine, but not the same")]
    [TestCase("", "b1", ProfileChoice.Copy, TestName = "A new player on a second machine")]
    public void WhereNothingIsLostNobodyIsAsked(string local, string copy, ProfileChoice choice)
    {
        var (here, there) = (Make(local, saved: 1), Make(copy, saved: 2));
        Assert.That(ProfileComparison.Choose(here, there, isSettled: false), Is.EqualTo(choice));
        here.SaveTime = start.AddDays(3);
        Assert.That(ProfileComparison.Choose(here, there, isSettled: false), Is.EqualTo(choice), "the machines' clocks don't matter");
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

    /// <summary>Creates a profile with a play history.</summary>
    /// <param name="sittings">The sittings, such as "a2 b1". Pass an empty string for a new player.</param>
    /// <param name="saved">Time of the last save, in days after <see cref="start"/>.</param>
    private static ProfileData Make(string sittings, int saved) => new()
    {
        PlayerId = "me",
        CurrentTutorStep = sittings == "" ? 0 : 10,
        SaveTime = start.AddDays(saved),
        Lineage = new()
        {
            Sittings =
            [
                .. sittings.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                    .Select(static text => new Sitting(start.AddHours(text[0]), text[1] - '0')),
            ],
        },
    };
}
