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
    public void NumbersCanBeTypedOrChangedWithButtons()
    {
        ProfileManager.SetResource(ResourceType.Gems, 30, ResourceGainSource.CheatPanel);
        PressStepButton(nameof(DebugOptions.Resource), 1);
        Assert.That(FindField(nameof(DebugOptions.Amount)).Text, Is.EqualTo("30"));
        PressStepButton(nameof(DebugOptions.Amount), 1);
        Assert.That(ProfileManager.GetResource(ResourceType.Gems), Is.EqualTo(130));
        TypeValue(nameof(DebugOptions.Amount), "-7");
        Assert.That((ProfileManager.GetResource(ResourceType.Gems), FindField(nameof(DebugOptions.Amount)).Text), Is.EqualTo((0, "0")));
        TypeValue(nameof(DebugOptions.Level), "12");
        Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(12));
        ProfileManager.AddExperience(1);
        Assert.That(ProfileManager.Profile.PlayerLevel, Is.EqualTo(12));
    }

    [Test]
    public void TheClockCanBeSetAheadAndBack()
    {
        var before = TimeManager.Now;
        PressStepButton(nameof(DebugOptions.DaysAhead), 1);
        PressStepButton(nameof(DebugOptions.HoursAhead), 1);
        Assert.That(TimeManager.Now - before, Is.EqualTo(TimeSpan.FromHours(25)).Within(TimeSpan.FromMinutes(1)));
        TypeValue(nameof(DebugOptions.DaysAhead), "0");
        TypeValue(nameof(DebugOptions.HoursAhead), "0");
        Assert.That(TimeManager.Now - before, Is.LessThan(TimeSpan.FromMinutes(1)));
    }

    [Test]
    public void AllButtonsWork()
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
    public void TestRoundOptionsOnlyLastForThatRound()
    {
        var round = game.StartBattle("test_obst castle");
        TypeValue(nameof(ObstaclesTestScene.FlyFactor), "0.5");
        TypeValue(nameof(ObstaclesTestScene.BowForce), "7");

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
        Assert.That(FindRows(nameof(ObstaclesTestScene.FlyFactor)), Is.Empty);
        archer = game.StartBattle("test_obst castle").GetCurrentArcher();
        Assert.That((float)archer.Bow.ForceStat, Is.EqualTo(archer.Body.ArrowFactory.GetBowParams().Force));
        Assert.That(FindField(nameof(ObstaclesTestScene.FlyFactor)).Text, Is.EqualTo("0"));
    }

    private static IEnumerable<SceneObject> FindRows(string option) =>
        Stage.Current.FindAll<HorizontalLayout>().Select(static row => row.Object).Where(row => row.Name == option);

    private TextField FindField(string option)
    {
        game.Stage.Frames(2);
        return FindRows(option).Single().GetInChildren<TextField>()!;
    }

    private static void PressStepButton(string option, int direction) =>
        FindRows(option).Single().GetAllInChildren<Button>().ElementAt(direction < 0 ? 0 : 1).Click();

    private void TypeValue(string option, string text)
    {
        FindField(option).StartEditing();
        game.Type(text);
    }
}
