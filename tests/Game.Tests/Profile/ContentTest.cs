using System.Reflection;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Tests.Profile;

public sealed class ContentTest
{
    [Test]
    public void AllSettingsAndConfigsExist()
    {
        var methods = new[] { typeof(SettingsProvider), typeof(ConfigProvider) }.SelectMany(t => t.GetMethods(BindingFlags.Public | BindingFlags.Static))
            .Where(m => m.Name.StartsWith("Get"));

        Assert.Multiple(() =>
        {
            foreach (var method in methods)
            {
                foreach (object?[] arguments in GetTestArguments(method))
                {
                    Assert.That(method.Invoke(null, arguments), Is.Not.Null, $"{method.Name}({string.Join(", ", arguments)})");
                }
            }
        });
    }

    /// <summary>
    /// Returns test arguments for a method that gets settings, with one array per call. Enum parameters get each of their values, and int
    /// parameters get a valid number. Methods that take a name have their own tests.
    /// </summary>
    private static IEnumerable<object?[]> GetTestArguments(MethodInfo method) => method.GetParameters() switch
    {
        [] => [[]],
        [{ ParameterType: var type }] when type == typeof(BotSpeedLevel) || type == typeof(GamepadType) || type == typeof(GiftType) =>
            Enum.GetValues(type).Cast<object?>().Select(value => new[] { value }),
        [{ ParameterType: var type }] when type == typeof(int) => [[method.Name == nameof(SettingsProvider.GetOtherArenaSettings) ? -1 : 1]],
        _ => [],
    };

    /// <summary>
    /// Source-generated JSON code also sets members that are missing from a file, which could overwrite their default values.
    /// </summary>
    [Test]
    public void MembersThatAFileLeavesOutKeepTheirDefault()
    {
        var reflectionOptions = new JsonSerializerOptions
        {
            ReadCommentHandling = JsonCommentHandling.Skip,
            Converters = { new JsonStringEnumConverter(), new ColorConverter(), new CurveConverter() },
        };
        string folder = Path.Combine(LookContent.Root, "Settings");

        Assert.Multiple(() =>
        {
            foreach (string file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories))
            {
                var type = ContentFiles.TypeOf($"Settings/{Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/')}")!;
                byte[] json = File.ReadAllBytes(file);
                Assert.That(ToJson(ContentJson.Read(type, json, file)), Is.EqualTo(ToJson(JsonSerializer.Deserialize(json, type, reflectionOptions)!)), file);
            }
        });

        string ToJson(object record) => JsonSerializer.Serialize(record, record.GetType(), reflectionOptions);
    }

    /// <summary>Records without source-generated JSON code are read through reflection, which slows down start-up.</summary>
    [Test]
    public void AllContentRecordsHaveGeneratedCode()
    {
        var files = Directory.EnumerateFiles(LookContent.Root, "*.*", SearchOption.AllDirectories)
            .Select(static file => Path.ChangeExtension(Path.GetRelativePath(LookContent.Root, file), null).Replace('\\', '/'));
        var records = files.Select(ContentFiles.TypeOf).OfType<Type>();
        var arrows = Enum.GetValues<ArrowheadType>()
            .Select(ArrowheadParams.GetOtherType)
            .OfType<Type>()
            .Select(static kind => typeof(CloudArrowLevelConverter.ArrowLevelDto<>).MakeGenericType(kind));

        Assert.That(
            records.Concat(arrows).Distinct().Where(static record => ContentRecords.Default.GetTypeInfo(record) is null), Is.Empty,
            "add a line for each of these types to ContentRecords");
    }

    /// <summary>Swedish and some other languages use a minus sign that differs from the hyphen in file names.</summary>
    [Test, SetCulture("sv-SE")]
    public void NegativeArenaNumbersAreFoundInEveryLanguage() => Assert.That(SettingsProvider.GetOtherArenaSettings(-1), Is.Not.Null);

    [Test]
    public void NamesOnlyLeadToFilesOfTheRightKind()
    {
        Assert.Multiple(() =>
        {
            Assert.That(SettingsProvider.GetGiftSettings("Royal")?.Name, Is.EqualTo("Royal"));
            Assert.That(SettingsProvider.GetGiftSettings("Gift9"), Is.Null);
            Assert.That(SettingsProvider.GetGiftSettings("../Gifts/Royal"), Is.Null);
            Assert.That(SettingsProvider.GetGiftSettings("GiftMainSettings"), Is.Null, "the file contains a different type of record");
            Assert.That(SettingsProvider.GetScheduleEventResourceSettings("../../../etc/passwd"), Is.Null);
            Assert.That(SettingsProvider.GetScheduleEventResourceSettings("Meta/Resources"), Is.Null);
            Assert.That(() => ConfigProvider.GetTrainingRoundParams("../Tutorial/TutorialBattleStep1"), Throws.TypeOf<ContentException>());
        });
    }

    [Test]
    public void ConfigTextsCanBeEncodedAndDecoded()
    {
        const string text = "{ \"a\": 1 } ÿ";
        byte[] encoded = RandomKeyCipher.Encode(text, 10), encodedAgain = RandomKeyCipher.Encode(text, 10);

        Assert.Multiple(() =>
        {
            Assert.That(encoded, Has.Length.EqualTo(text.Length + 10).And.Not.EqualTo(encodedAgain));
            Assert.That(RandomKeyCipher.Decode(encoded, 10), Is.EqualTo(text));
            Assert.That(RandomKeyCipher.Decode(new byte[10], 10), Is.Empty);
            Assert.That(
                () => RandomKeyCipher.Decode(new byte[9], 10),
                Throws.ArgumentException.With.Message.EqualTo("KeyLen couldn't more than bytes.Length."));
            Assert.That(() => RandomKeyCipher.Encode(text, 0), Throws.ArgumentException.With.Message.EqualTo("KeyLen should be more than 0."));
        });
    }

    private const string IceLevel = """
        { "ArrowType": 4, "Level": 2, "IsDestroyable": false, "IsIgnoreParts": false, "ThrustBehavior": "Always", "MinThrustLength": 0.2, "WaitTime": 0.8,
          "ArrowheadParams": { "ArrowDamage": 8, "Strength": 60, "AeroShift": { "AngleWindFactor": { "0.5": 2 } },
            "Other": { "Dispersion": 0.1, "MinSpeed": 1, "MaxSpeed": 2, "MinTime": 3, "MaxTime": 4, "Spreads": 5, "PostDur": 6 } } }
        """;

    [Test]
    public void TheArrowTypeDeterminesWhichParametersAreRead()
    {
        static CloudArrowLevel Read(string json) => (CloudArrowLevel)ContentJson.Read(typeof(CloudArrowLevel), Encoding.UTF8.GetBytes(json), "test");

        var ice = Read(IceLevel).ArrowheadParams!;
        Assert.Multiple(() =>
        {
            Assert.That(ice.Other, Is.EqualTo(new Ice(0.1f, 1, 2, 3, 4, 5, 6)));
            Assert.That(ice.AeroShift.AngleWindFactor, Is.EqualTo(new Dictionary<float, float> { [0.5f] = 2 }));
            Assert.That(Read(IceLevel.Replace("\"ArrowType\": 4", "\"ArrowType\": 20")), Has.Property("Level").EqualTo(2).And.Property("ArrowheadParams").Null);
            Assert.That(
                () => Read(IceLevel.Replace("\"ArrowType\": 4", "\"ArrowType\": 1")), Throws.TypeOf<ContentException>().With.Property("Line").EqualTo(3));
            Assert.That(() => Read(IceLevel.Replace("\"WaitTime\": 0.8,", "")), Throws.TypeOf<ContentException>().With.Message.Contains("WaitTime"));
        });
    }

    [Test]
    public void QuiversHaveAnIdForAnalytics()
    {
        var arrows = ConfigProvider.GetCloudArrowConfig();
        string plain = arrows.GetArrowType(ArrowheadType.Empty)!.AnalyticsArrowId, fire = arrows.GetArrowType(ArrowheadType.Fire)!.AnalyticsArrowId;

        Assert.Multiple(() =>
        {
            Assert.That(arrows.GetQuiverId([new(ArrowheadType.Fire, 3, 2), new(ArrowheadType.Empty, 2, -1)]), Is.EqualTo($"{plain}2_{fire}3"));
            Assert.That(
                arrows.GetOwnQuiverId([ArrowheadType.Fire], new Dictionary<ArrowheadType, int> { [ArrowheadType.Fire] = 4 }),
                Is.EqualTo($"{plain}1_{fire}4"));
        });
    }

    [Test]
    public void CardsAreLinkedToWhatTheyUpgrade()
    {
        Assert.Multiple(() =>
        {
            Assert.That(SettingsProvider.GetArrowTypeOfResourceType(ResourceType.Ember), Is.EqualTo(ArrowheadType.Fire));
            Assert.That(SettingsProvider.GetArrowTypeOfResourceType(ResourceType.Coins), Is.EqualTo(ArrowheadType.None));
            Assert.That(SettingsProvider.GetUpgradeItemTypeOfResourceType(ResourceType.YewStave), Is.EqualTo(UpgradeItemType.Bow));
            Assert.That(SettingsProvider.GetUpgradeItemTypeOfResourceType(ResourceType.Ember), Is.Null);
            Assert.That(() => ConfigProvider.GetBonusParams((BonusEffectType)7), Throws.TypeOf<UnsupportedValueException>());
        });
    }

    [Test]
    public void ObstacleLayoutsDependOnStrengthAndDistance()
    {
        static SizeData Sizes(string layout) => new("", [.. Enumerable.Range(0, 6).Select(step => new ObstacleData([$"{layout}{step}"]))]);
        static SizeData[] Worlds(string layout) => [.. Enumerable.Repeat(Sizes(layout), 6)];
        var hierarchy = new ObstacleHierarchy
        {
            DefaultWorlds = Worlds("any"),
            EditedWorlds = [new(Worlds("weak")), new(Worlds("strong"))],
            TutorialWorldData = [],
        };

        Assert.Multiple(() =>
        {
            Assert.That(hierarchy.GetObstacleLayout(World.Ice, 22, 0, 1), Is.EqualTo("strong2"));
            Assert.That(hierarchy.GetObstacleLayout(World.Ice, 20, 0, 2), Is.EqualTo("any0"));
            Assert.That(hierarchy.GetRandomObstacleIndex(World.Ice, 25.9f, 0), Is.Zero);
            Assert.That(hierarchy.Validate(), Is.Empty);
            Assert.That(hierarchy.GetObstacleLayout(new NetRoundData(World.Ice, 22, 22.9f, 0, 0)), Is.EqualTo("weak2"));
        });
    }

    [TestCase(World.Swamp, 25, 0, 0, ExpectedResult = true)]
    [TestCase((World)6, 20, 0, 0, ExpectedResult = false)]
    [TestCase(World.Swamp, 19.9f, 0, 0, ExpectedResult = false)]
    [TestCase(World.Swamp, 26, 0, 0, ExpectedResult = false)]
    [TestCase(World.Swamp, float.NaN, 0, 0, ExpectedResult = false)]
    [TestCase(World.Swamp, 20, 99, 0, ExpectedResult = false)]
    [TestCase(World.Swamp, 20, -1, 0, ExpectedResult = false)]
    [TestCase(World.Swamp, 20, 0, -1, ExpectedResult = false)]
    public bool RoundsFromAnotherPlayerAreValidated(World world, float distance, int obstacle, int strengthRange) =>
        SettingsProvider.GetObstacleHierarchy().HasLayout(new(world, 20, distance, obstacle, strengthRange));

    [Test]
    public void ChancesMustAddUpToOne()
    {
        var chances = new ChancesSettings { All = [new("a", 0.1f), new("b", 0.2f), new("c", 0.7f)] };

        Assert.That(chances.Chances, Has.Count.EqualTo(3));
        Assert.That(() => (chances with { All = [new("a", 0.5f)] }).Chances, Throws.InvalidOperationException);
    }

    [Test]
    public void ColoursAreLookedUpByRarity()
    {
        var colors = SettingsProvider.GetRarityColorsSettings() with
        {
            TextStyleSheet = new Dictionary<string, string> { ["RarityEpic"] = "<b><color=#102030>" },
        };

        Assert.Multiple(() =>
        {
            Assert.That(colors.GetColor(new(RarityColorKind.Base, RarityType.NoType)), Is.EqualTo(colors.Base[0]));
            Assert.That(colors.GetColor(new(RarityColorKind.Frames, QuiverSlotType.Epic)), Is.EqualTo(colors.Frames[2]));
            Assert.That(colors.GetColor(new(RarityColorKind.Texts, RarityType.Epic)), Is.EqualTo(SKColor.Parse("#102030")));
            Assert.That(() => colors.GetColor(new(RarityColorKind.Base, RarityType.LastElement)), Throws.TypeOf<ArgumentOutOfRangeException>());
        });
    }
}
