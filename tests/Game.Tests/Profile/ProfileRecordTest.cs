using System.Buffers;
using System.Collections;
using System.Reflection;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Serialization;
using Kelthorn.Shop;
using Kelthorn.Tests.App;
using Nerdbank.MessagePack;

namespace Kelthorn.Tests.Profile;

/// <summary>Tests that profiles survive saving and loading, and that those from older versions are repaired and migrated.</summary>
public sealed class ProfileRecordTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void Begin() => stage = new();

    [TearDown]
    public void End() => stage.Dispose();

    [Test]
    public void ANewProfileIsUnchangedAfterLoading()
    {
        var saved = CreateNewProfile();
        var loaded = Reload(saved);
        loaded.PityTimersData = saved.PityTimersData; // gets new random values whenever a profile is loaded
        Assert.That(ObjectComparer.FindDifference(saved, loaded, "profile"), Is.Null);
        Assert.That(loaded.FlagRawTexture.Width, Is.EqualTo(FlagPicture.Size));
        Assert.That(loaded.CustomizationProfile.hatStates.Where(hat => hat.Unlocked).Select(hat => hat.type), Is.EqualTo(new[] { HatType.NoHat }));
    }

    /// <summary>Profiles from older versions can lack any member, and can contain members that no longer exist.</summary>
    [Test]
    public void AnyMissingMemberIsRepaired()
    {
        var members = ReadMembers(CreateNewProfile().ToBytes());
        Assert.That(members, Has.Count.GreaterThan(90));
        foreach (string name in members.Keys)
        {
            var renamed = members.Select(member => KeyValuePair.Create(member.Key == name ? "FormerMember" : member.Key, member.Value));
            var profile = WriteMembers(renamed).FromBytes<ProfileData>();
            ProfileManager.SetProfile(profile);
            ProfileManager.NormalizeAndMigrate(profile);
            Assert.That(FindMissingValue(profile, "profile"), Is.Null, name);

            ProfileManager.GrantStartProfileContent();
            for (int i = 0; i < 10; i++) ProfileManager.TakeNextGiftSettings();
            Assert.That(ProfileManager.GetNextBotName(), Is.Not.Empty, name);
            Assert.That(profile.PlayerStrength, Is.GreaterThan(0), name);
        }
    }

    [Test]
    public void InvalidAndObsoleteValuesAreRepaired()
    {
        var profile = CreateNewProfile();
        profile.TargetFPS = 45;
        profile.HeartLevel = -3;
        profile.PlayerExp = -3;
        profile.WinResults = [true];
        profile.Complaints = [7];
        profile.GiftParams = [new("Gift1", 2, true, new(2030, 1, 1)), new("Gift99", 2, true, new(2030, 1, 1))];

        profile.ArrowLevels[(ArrowheadType)77] = 5;
        profile.ChestProfile.Chests[(ChestType)77] = new();
        profile.QuiverSlots =
        [
            new(ArrowheadType.Empty, QuiverSlotType.Random), new(ArrowheadType.Laser, RarityOf(ArrowheadType.Laser)),
            new(ArrowheadType.Laser, QuiverSlotType.Locked), new((ArrowheadType)77, QuiverSlotType.Normal),
        ];

        profile.GiftStackOrder = [99];
        profile.GiftStackNum = -1;
        profile.NewGifts = [new("Gift99", 2), new("Gift1", 2)];
        profile.OpenedArenas = [99];

        profile.ShopData.SavedResourceShopLots = [new() { Resource = (ResourceType)999 }, new() { Resource = ResourceType.Feather }];
        profile.ShopData.ShownGemsShopSkins =
        [
            new(CustomizeItemType.Hat, 999), new(CustomizeItemType.Hat, (int)HatType.HatWizard), new((CustomizeItemType)99, 1),
        ];
        profile.ShopData.ResourceLotsBlockSeq = [0, 1];
        profile.ShopData.ResourceSectionBlockIndex = 2;

        profile = Reload(profile);

        Assert.That((profile.TargetFPS, profile.HeartLevel, profile.PlayerExp), Is.EqualTo((60, 1, -3)));
        Assert.That(profile.WinResults, Is.EqualTo(new[] { true, false, false }));
        Assert.That(profile.Complaints, Is.EqualTo(new[] { 7, 0 }));
        Assert.That(profile.GiftParams.Select(gift => gift.Name), Is.EqualTo(new[] { "Gift1", null, null, null }));
        Assert.That(profile.ArrowLevels.Keys, Is.EqualTo(new[] { ArrowheadType.Empty }));
        Assert.That(profile.ChestProfile.Chests, Is.Empty);
        Assert.That(profile.QuiverSlots.Select(slot => slot.ArrowType), Is.EqualTo(new[] { ArrowheadType.Empty, ArrowheadType.Laser }));
        Assert.That((profile.GiftStackOrder[0], profile.GiftStackNum), Is.EqualTo((0, 0)));
        Assert.That(profile.NewGifts.Select(gift => gift.Name), Is.EqualTo(new[] { "Gift1" }));
        Assert.That(profile.OpenedArenas, Is.EqualTo(new[] { 1 }));
        Assert.That(profile.ShopData.SavedResourceShopLots.Select(lot => lot.Resource), Is.EqualTo(new[] { ResourceType.Feather }));
        Assert.That(profile.ShopData.ShownGemsShopSkins, Is.EqualTo(new[] { new SkinObject(CustomizeItemType.Hat, (int)HatType.HatWizard) }));
        Assert.That(profile.ShopData.ResourceSectionBlockIndex, Is.EqualTo(-1));
    }

    [Test]
    public void ADamagedFlagIsReplacedByABlankOne()
    {
        var profile = CreateNewProfile();
        profile.FlagTexture = [1, 2, 3];
        Assert.That(FlagPicture.IsBlank(Reload(profile).FlagRawTexture));
        Assert.That(FlagPicture.Decode(new byte[10_000_000]), Is.Null);
    }

    [Test]
    public void AProfileFromTheFirstVersionIsMigrated()
    {
        var profile = CreateFirstVersionProfile();
        ProfileManager.NormalizeAndMigrate(profile);

        var items = profile.CustomizationProfile;
        Assert.That(profile.ProfileVersion, Is.EqualTo(3));
        Assert.That(
            (items.GetBeardState(BeardType.MouthMaskBandana1)!.Unlocked, items.GetBeardState(BeardType.MouthMaskBandana1)!.Seen),
            Is.EqualTo((true, false)));
        Assert.That(items.GetStickerState(StickerType.StickerChamomileWhite)!.Unlocked);
        Assert.That(items.currentCustomization.hat, Is.EqualTo(HatType.HatWizard));
        Assert.That(profile.StickerPositions[0].Type, Is.EqualTo(5));

        Assert.That(profile.SpendingProfile.currentSpecialOffers[0].glasses, Is.EqualTo(new[] { GlassesType.GlassesClassicTiger }));
        Assert.That(profile.ShopData.ShownGemsShopSkins, Is.EqualTo(new[] { new SkinObject(CustomizeItemType.Glasses, (int)GlassesType.GlassesClassicTiger) }));
        Assert.That(items.GetGlassesState(GlassesType.GlassesClassicTiger)!.Bought);

        Assert.That(
            profile.ChestProfile.Chests.ToDictionary(chest => chest.Key, chest => chest.Value.Quantity),
            Is.EqualTo(new Dictionary<ChestType, int> { [ChestType.Chest_tutor] = 2 }));
        Assert.That(profile.ChestProfile.IsKeyExchange);
        Assert.That(profile.ArrowLevels.Keys, Is.EqualTo(new[] { ArrowheadType.Empty, ArrowheadType.Ghost }));
        Assert.That(profile.QuiverSlots.Select(slot => slot.ArrowType), Is.EqualTo(new[] { ArrowheadType.Laser }));
    }

    /// <summary>Successful migration steps aren't repeated. Otherwise, the sticker types would be shifted twice.</summary>
    [Test]
    public void AFailedMigrationContinuesWhereItStopped()
    {
        var profile = CreateFirstVersionProfile();
        profile.ChestValues!["chest99"] = 1;
        profile.NormalizeData();

        stage.AllowsErrors = true;
        Assert.That(() => ProfileManager.NormalizeAndMigrate(profile), Throws.ArgumentException);
        Assert.That(profile.ProfileVersion, Is.EqualTo(1));

        profile.ChestValues.Remove("chest99");
        ProfileManager.NormalizeAndMigrate(profile);
        Assert.That((profile.ProfileVersion, profile.StickerPositions[0].Type), Is.EqualTo((3, 5)));
    }

    [Test]
    public void AProfileFromALaterVersionIsNotMigrated()
    {
        var profile = CreateNewProfile();
        profile.ProfileVersion = 4;
        Assert.That(() => ProfileMigrator.Migrate(profile), Throws.InvalidOperationException.With.Message.EqualTo("Cannot migrate 4->3"));
    }

    /// <summary>Early versions of the game stored the profile in the preferences.</summary>
    [TestCase(false)]
    [TestCase(true)]
    public void AProfileInThePreferencesIsImported(bool isDamaged)
    {
        var values = stage.Stage.Platform.Preferences;
        values.SetInt("IsInited", 1);
        values.SetInt("IsTutorCompleted", 1);
        values.SetInt("PlayerLevel", 4);
        values.SetInt("NumOfPlayedBattles", 1000);
        values.SetInt("CurRoyalQuestProgress", 2);
        values.SetString("SaveTime", "damaged");
        values.SetString("ArrowheadLevels", Convert.ToBase64String(new Dictionary<ArrowheadType, int> { [ArrowheadType.Fire] = 3 }.ToBytes()));
        values.SetString("OpenedBows", isDamaged ? "damaged" : Convert.ToBase64String(new List<BowType> { BowType.BowCrab }.ToBytes()));

        stage.AllowsErrors = true;
        var profile = new ProfileData();
        profile.LoadFromPrefs();
        ProfileManager.NormalizeAndMigrate(profile);

        Assert.That(
            (profile.IsInited, profile.IsTutorCompleted, profile.PlayerLevel, profile.BowLevel, profile.CurRoyalGiftProgress),
            Is.EqualTo((true, true, 4, 1, 2)));
        Assert.That(profile.ArrowLevels, Is.EqualTo(new Dictionary<ArrowheadType, int> { [ArrowheadType.Fire] = 3 }));
        Assert.That(profile.CustomizationProfile.GetBowState(BowType.BowCrab)!.Unlocked, Is.Not.EqualTo(isDamaged));
        if (!isDamaged)
            Assert.That(profile.PointsELO, Is.EqualTo(SettingsProvider.GetMatchMakingSettings().StartEloPoints[^1]));
    }

    /// <summary>
    /// The counters track how often the player has received an item from chests and gifts. They are saved per machine rather than per
    /// profile, so migrating a second old profile must not change them again.
    /// </summary>
    [Test]
    public void CountersOfRepeatedItemsAreMigratedOnce()
    {
        const string hats = "RepeatData_Project.Customization.HatType", stickers = "RepeatData_Project.Customization.StickerType";
        var preferences = stage.Stage.Platform.Preferences;
        Dictionary<int, int> Read(string key) => Convert.FromBase64String(preferences.GetString(key)).FromBytes<Dictionary<int, int>>();
        preferences.SetString("RepeatData_Project.ArcherStuff.OldHatType", Convert.ToBase64String(new Dictionary<int, int> { [14] = 3, [999] = 1 }.ToBytes()));
        preferences.SetString(stickers, Convert.ToBase64String(new Dictionary<int, int> { [5] = 2 }.ToBytes()));

        for (int i = 0; i < 2; i++) ProfileManager.NormalizeAndMigrate(CreateFirstVersionProfile());

        Assert.That(Read(hats), Is.EqualTo(new Dictionary<int, int> { [(int)HatType.HatChina] = 3 }));
        Assert.That(Read(stickers), Is.EqualTo(new Dictionary<int, int> { [6] = 2 }));
    }

    private static ProfileData CreateNewProfile()
    {
        var profile = new ProfileData();
        profile.NormalizeData();
        ProfileManager.FillDefaultProfile(profile);
        return profile;
    }

    private static ProfileData Reload(ProfileData profile)
    {
        var loaded = profile.ToBytes().FromBytes<ProfileData>();
        ProfileManager.NormalizeAndMigrate(loaded);
        return loaded;
    }

    /// <summary>Creates a profile as the first version of the game saved it.</summary>
    private static ProfileData CreateFirstVersionProfile() => new()
    {
        IsInited = true,
        IsStartResourcesReceived = true,
        OpenedHats = [OldHatType.Bandana],
        NewHats = [OldHatType.Bandana],
        CurrentHat = OldHatType.hat_wizard,
        OpenedStickers = [(StickerType)0],
        StickerPositions = [new() { Type = 4 }],
        ArrowLevels = new() { [ArrowheadType.Empty] = 1, [ArrowheadType.Acid] = 2, [ArrowheadType.Ghost] = 1 },
        ChestValues = new() { ["chest_tutor"] = 2, ["chest1"] = 4 },
        SpendingProfile = new() { currentSpecialOffers = [new() { hats = [OldHatType.Glasses] }] },
        ShopData = new()
        {
            IsInited = true,
            SavedCustomGemsShopLots = [new() { Customization = new(CustomizeItemType.Hat, (int)OldHatType.Glasses), IsBought = true }],
        },
        OpenedMaps = [World.Swamp],
    };

    private static QuiverSlotType RarityOf(ArrowheadType type) => ConfigProvider.GetCloudArrowConfig().GetArrowType(type)!.ArrowRarity;

    /// <summary>Returns the path to the first null value whose declaration doesn't allow null. Returns null if there is none.</summary>
    private static string? FindMissingValue(object record, string path)
    {
        if (record is string || record.GetType().IsValueType) return null;
        if (record is IEnumerable items)
            return items.Cast<object>().Select((item, i) => FindMissingValue(item, $"{path}[{i}]")).FirstOrDefault(found => found is not null);
        foreach (var field in TestObjectFactory.GetStoredFields(record.GetType()))
        {
            object? value = field.GetValue(record);
            if (value is null && new NullabilityInfoContext().Create(field).ReadState == NullabilityState.NotNull)
                return $"{path}.{field.Name}";
            if (value is not null && FindMissingValue(value, $"{path}.{field.Name}") is { } deeper) return deeper;
        }
        return null;
    }

    private static Dictionary<string, byte[]> ReadMembers(byte[] record)
    {
        Dictionary<string, byte[]> members = [];
        var reader = new MessagePackReader(record);
        for (int count = reader.ReadMapHeader(); count > 0; count--)
            members[reader.ReadString()!] = ((RawMessagePack)reader.ReadRaw(new SerializationContext())).MsgPack.ToArray();
        return members;
    }

    private static byte[] WriteMembers(IEnumerable<KeyValuePair<string, byte[]>> members)
    {
        var buffer = new ArrayBufferWriter<byte>();
        var writer = new MessagePackWriter(buffer);
        writer.WriteMapHeader(members.Count());
        foreach (var (name, value) in members)
        {
            writer.Write(name);
            writer.WriteRaw(value);
        }
        writer.Flush();
        return buffer.WrittenSpan.ToArray();
    }
}
