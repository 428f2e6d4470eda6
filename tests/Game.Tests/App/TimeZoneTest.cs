using System.Buffers.Binary;
using Kelthorn.App;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Serialization;

namespace Kelthorn.Tests.App;

/// <summary>Tests that saved times stay correct when the time zone changes, for example because the player is travelling.</summary>
public sealed class TimeZoneTest
{
    private const string Variable = "TZ";
    private readonly string? originalTimeZone = Environment.GetEnvironmentVariable(Variable);

    [TearDown]
    public void RestoreTimeZone() => SetTimeZone(originalTimeZone);

    [TestCase("Asia/Tokyo")]
    [TestCase("America/Los_Angeles")]
    public void TravellingDoesNotChangeACountdown(string zone)
    {
        SetTimeZone("Europe/Berlin");
        using var game = new StartedGame();
        FreePresents.TakeFreeReward();
        byte[] save = ProfileManager.Profile.ToBytes();
        SetTimeZone(zone);
        ProfileManager.SetProfile(save.FromBytes<ProfileData>());
        Assert.That(FreePresents.FreeRewardTimeLeft.TotalHours, Is.EqualTo(12).Within(0.1));
    }

    [Test]
    public void NewQuestsArriveAtMidnightInTheNewTimeZone()
    {
        SetTimeZone("Europe/Berlin");
        using var game = new StartedGame();
        using var clock = new TrustedClock(game, new(2027, 2, 1, 12, 0, 0));
        var slot = ProfileManager.Profile.QuestsProfile.DailyQuestsSlots[0];
        slot.CompleteQuest();

        clock.SetTime(new(2027, 2, 1, 14, 0, 0));
        Environment.SetEnvironmentVariable(Variable, "Asia/Tokyo");
        game.Stage.Stage.NotifyInterruption(seconds: 3600); // the computer was asleep during the journey
        game.Stage.Run(1);
        Assert.That(TimeManager.Now.Hour, Is.EqualTo(22));
        clock.SetTime(new(2027, 2, 1, 23, 59, 0));
        Assert.That(slot.isEmptySlot);
        clock.SetTime(new(2027, 2, 2, 0, 1, 0));
        Assert.That(slot.isEmptySlot, Is.False);
    }

    [Test]
    public void LocalTimesInOldSavesAreConvertedToUtc()
    {
        SetTimeZone("Asia/Tokyo");
        var noon = new DateTime(2030, 7, 1, 12, 0, 0);
        byte[] save = new ProfileData { SaveTime = noon }.ToBytes(), ticks = new byte[sizeof(long)];
        BinaryPrimitives.WriteInt64BigEndian(ticks, noon.Ticks);
        save[save.AsSpan().IndexOf(ticks) + ticks.Length] = (byte)DateTimeKind.Local;
        Assert.That(save.FromBytes<ProfileData>().SaveTime, Is.EqualTo(noon.ToUniversalTime()).And.Property(nameof(DateTime.Kind)).EqualTo(DateTimeKind.Utc));
    }

    private static void SetTimeZone(string? zone)
    {
        Environment.SetEnvironmentVariable(Variable, zone);
        TimeZoneInfo.ClearCachedData();
    }
}
