using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Developer;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;

namespace Kelthorn.Tests.Developer;

public sealed class OptionsTest
{
    private DeveloperGame game = null!;

    [SetUp]
    public void SetUp()
    {
        game = new();
        game.Press(KeyCode.Backquote);
    }

    [TearDown]
    public void TearDown() => game.Dispose();

    [Test]
    public void NumbersAreTypedAndStepped()
    {
        ProfileManager.SetResource(ResourceType.Gems, 30, ResourceGainSource.CheatPanel);
        Step(nameof(DebugOptions.Resource), 1);
        Assert.That(Field(nameof(DebugOptions.Amount)).Text, Is.EqualTo("30"));
        Step(nameof(DebugOptions.Amount), 1);
        Assert.That(ProfileManager.GetResource(ResourceType.Gems), Is.EqualTo(130));
        Write(nameof(DebugOptions.Amount), "-7");
        Assert.That((ProfileManager.GetResource(ResourceType.Gems), Field(nameof(DebugOptions.Amount)).Text), Is.EqualTo((0, "0")));
        Write(nameof(DebugOptions.Level), "12");
        Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(12));
        ProfileManager.AddExperience(1);
        Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(12));
    }

    [Test]
    public void TheClockIsAheadUntilItIsSetBack()
    {
        var before = TimeManager.Now;
        Step(nameof(DebugOptions.DaysAhead), 1);
        Step(nameof(DebugOptions.HoursAhead), 1);
        Assert.That(TimeManager.Now - before, Is.EqualTo(TimeSpan.FromHours(25)).Within(TimeSpan.FromMinutes(1)));
        Write(nameof(DebugOptions.DaysAhead), "0");
        Write(nameof(DebugOptions.HoursAhead), "0");
        Assert.That(TimeManager.Now - before, Is.LessThan(TimeSpan.FromMinutes(1)));
    }

    [Test]
    public void EverythingCanBeOpened()
    {
        var buttons = Terminal.I.Options.Object.GetAllInChildren<Button>()
            .Where(static button => button.Object.GetInChildren<Label>()!.Text.Length > 1).ToArray();
        foreach (var button in buttons) button.Click();
        game.Stage.Run(0.1);

        var profile = ProfileManager.Profile;
        var arrowConfig = Content.ConfigProvider.GetCloudArrowConfig();
        int arrowCount = Enum.GetValues<ArrowheadType>().Count(arrow => arrowConfig.GetArrowType(arrow) is not null);
        Assert.That(profile.ArrowLevels, Has.Count.EqualTo(arrowCount));
        Assert.That(profile.OpenedArenas.Distinct().Count(), Is.EqualTo(GlobalValues.ArenaCount));
        Assert.That(profile.CustomizationProfile.IsOwned(CustomizeItemType.Hat, CustomizationItemSettings.Of(CustomizeItemType.Hat).GetItems()[^1].BaseType));
        Assert.That(ProfileManager.GetResource(ResourceType.Coins), Is.GreaterThan(10_000));
        Assert.That(profile.IsStartResourcesReceived, "without the starting resources, no popup would open by itself");
        game.AwaitMenu();
    }

    [Test]
    public void ATrialsNumbersEndWithIt()
    {
        var round = game.Fight("test_obst castle");
        Write(nameof(ObstaclesTestScene.FlyFactor), "0.5");
        Write(nameof(ObstaclesTestScene.BowForce), "7");

        var archer = round.GetCurrentArcher();
        game.Stage.RunUntil(() => archer.Body.ArrowFactory.CurrentArrow is not null);
        var arrow = archer.Body.ArrowFactory.CurrentArrow!;
        game.Stage.Run(1);

        archer.BeginAim();
        archer.Shoot(0.6f, 1, arrow.Transform.Position);
        Assert.That((arrow.GetLaunchSpeed(), arrow.Flight.GetGravity()), Is.EqualTo((7f, PlayTerms.I.GetGravity() / 2)));

        game.Press(KeyCode.Backquote);
        game.Press(KeyCode.Backquote);
        game.Type("win");
        game.AwaitMenu();
        Assert.That(Rows(nameof(ObstaclesTestScene.FlyFactor)), Is.Empty);
        archer = game.Fight("test_obst castle").GetCurrentArcher();
        Assert.That((float)archer.Bow.ForceStat, Is.EqualTo(archer.Body.ArrowFactory.GetBowParams().Force));
        Assert.That(Field(nameof(ObstaclesTestScene.FlyFactor)).Text, Is.EqualTo("0"));
    }

    private static IEnumerable<SceneObject> Rows(string option) =>
        Stage.Current.FindAll<HorizontalLayout>().Select(static row => row.Object).Where(row => row.Name == option);

    private TextField Field(string option)
    {
        game.Stage.Frames(2);
        return Rows(option).Single().GetInChildren<TextField>()!;
    }

    private static void Step(string option, int direction) => Rows(option).Single().GetAllInChildren<Button>().ElementAt(direction < 0 ? 0 : 1).Click();

    private void Write(string option, string text)
    {
        Field(option).StartEditing();
        game.Type(text);
    }
}
