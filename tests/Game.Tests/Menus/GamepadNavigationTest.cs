using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests.Menus;

/// <summary>Tests that players with only a gamepad can reach every control on a page and leave the page again.</summary>
public sealed class GamepadNavigationTest
{
    /// <summary>Gamepad button numbers.</summary>
    private const int Back = 1, Down = 12;

    private static readonly Vector2[] directions = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    private StartedGame game = null!;

    [SetUp]
    public void SetUp()
    {
        game = new();
        game.Stage.Stage.Platform.Notifications.IsAvailable = true;
    }

    [TearDown]
    public void TearDown() => game.Dispose();

    [TestCase(RewardADSPopup.PageName)]
    [TestCase(SettingsPopup.PageName)]
    [TestCase(CloudInfoPopup.PageName)]
    public void MenuPagesCanBeUsedWithAGamepad(string name)
    {
        UiController.Open(name);
        game.Stage.Run(1);
        CheckAllControlsAreReachable();
        PressBack();
        Assert.That(UiController.IsPageOpen(name), Is.False);
    }

    [TestCase(OverlayPopupType.GDPR, false)]
    [TestCase(OverlayPopupType.UpdateRequired, false)]
    [TestCase(OverlayPopupType.LeftDuel, true)]
    [TestCase(OverlayPopupType.Rating, true)]
    [TestCase(OverlayPopupType.Error, true)]
    public void OverlayPopupsCanBeUsedWithAGamepad(OverlayPopupType type, bool canBeLeft)
    {
        OverlayPopupController.I.ShowPopup(type);
        game.Stage.Run(1);
        CheckAllControlsAreReachable();
        PressBack();
        Assert.That(OverlayPopupController.I.HasNoActivePopup(), Is.EqualTo(canBeLeft));
    }

    [Test]
    public void TheSeasonFilmCanBeUsedWithAGamepad()
    {
        BattlePassManager.ShowPreview();
        game.Stage.Run(SeasonFilm.Length + 1);
        CheckAllControlsAreReachable();
        PressBack();
        Assert.That(UiController.IsPageOpen(VideoProvider.PageName), Is.False);
    }

    private void PressBack() => Press(Back, 2);

    private void Press(int button, double seconds) => game.Stage.PressPad(button, seconds);

    /// <summary>Checks that every control that can be clicked can also be selected with the direction buttons.</summary>
    private void CheckAllControlsAreReachable()
    {
        var events = EventSystem.Current;
        Press(Down, 0.1);                                   // selects the first control if the page hasn't selected any
        var reached = new HashSet<SceneObject>();
        var queue = new Queue<SceneObject?>([events.Selected]);
        while (queue.TryDequeue(out var current))
        {
            if (current is null || !reached.Add(current)) continue;
            foreach (var direction in directions)
            {
                events.Select(current);
                current.Get<Selectable>()!.OnMove(direction);
                queue.Enqueue(events.Selected);
            }
        }

        var clickable = game.Stage.Stage.FindAll<Selectable>()
            .Where(static control => control is { IsNavigable: true, IsInteractable: true })
            .Where(control => events.FindFirst(Canvas.CenterOf(control.Rect))?.Object.GetInParents<Selectable>() == control)
            .Select(static control => control.Object).ToList();
        Assert.That(clickable, Is.Not.Empty);
        Assert.That(clickable.Except(reached).Select(static it => it.Path), Is.Empty);
    }
}
