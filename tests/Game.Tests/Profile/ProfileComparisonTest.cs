using Kelthorn.Profile;

namespace Kelthorn.Tests.Profile;

public sealed class ProfileComparisonTest
{
    private static readonly DateTime start = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// A string such as "a2 b1" lists the play sessions of a profile. The letter stands for the start time, and the digit is the number of
    /// times that the player made progress.
    /// </summary>
    [TestCase("a2", "a2 b1", ProfileChoice.Copy, TestName = "Continued on the other machine")]
    [TestCase("a2 b1", "a2", ProfileChoice.Local, TestName = "Continued on this machine")]
    [TestCase("a2", "a3", ProfileChoice.Copy, TestName = "The game crashed before the last save reached this machine")]
    [TestCase("a2 b1", "a2 c1", ProfileChoice.Ask, TestName = "Continued on both machines")]
    [TestCase("a3", "a2 b1", ProfileChoice.Ask, TestName = "Continued on this machine in a game that was left open")]
    [TestCase("a2", "b1", ProfileChoice.Ask, TestName = "Unrelated profiles")]
    [TestCase("a2 b1 c1", "a2 b1 d9", ProfileChoice.Ask, TestName = "More progress on the other machine, but not the same")]
    [TestCase("", "b1", ProfileChoice.Copy, TestName = "A new player on a second machine")]
    public void ThePlayerIsOnlyAskedIfProgressWouldBeLost(string local, string copy, ProfileChoice choice)
    {
        var (localProfile, cloudProfile) = (CreateProfile(local, saveDay: 1), CreateProfile(copy, saveDay: 2));
        Assert.That(ProfileComparison.Choose(localProfile, cloudProfile, isSettled: false), Is.EqualTo(choice));
        localProfile.SaveTime = start.AddDays(3);
        Assert.That(ProfileComparison.Choose(localProfile, cloudProfile, isSettled: false), Is.EqualTo(choice), "the machines' clocks don't matter");
    }

    [Test]
    public void TheLaterOfTwoProfilesWithTheSameProgressIsUsed()
    {
        Assert.That(
            ProfileComparison.Choose(CreateProfile("a2", saveDay: 1), CreateProfile("a2", saveDay: 2), isSettled: false),
            Is.EqualTo(ProfileChoice.Copy));
        Assert.That(
            ProfileComparison.Choose(CreateProfile("a2", saveDay: 2), CreateProfile("a2", saveDay: 1), isSettled: false),
            Is.EqualTo(ProfileChoice.Local));
    }

    [Test]
    public void AProfileThatWasResetDoesNotReplaceTheCloudCopy()
    {
        var resetProfile = CreateProfile("b1", saveDay: 2);
        resetProfile.PlayerId = "";
        Assert.That(ProfileComparison.Choose(resetProfile, CreateProfile("a2", saveDay: 1), isSettled: true), Is.EqualTo(ProfileChoice.Leave));
    }

    /// <summary>Creates a profile with the given play sessions.</summary>
    /// <param name="sittings">
    /// Play sessions, such as "a2 b1", with a letter for the start time and a digit for the progress. Pass an empty string for a new
    /// player.
    /// </param>
    /// <param name="saveDay">Time of the most recent save, in days after <see cref="start"/>.</param>
    private static ProfileData CreateProfile(string sittings, int saveDay) => new()
    {
        PlayerId = "me",
        CurrentTutorStep = sittings == "" ? 0 : 10,
        SaveTime = start.AddDays(saveDay),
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
