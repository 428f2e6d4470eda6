using System.Buffers.Binary;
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
