/*
 * Opens menu pages, overlay popups and the season film in a started game, then checks with gamepad
 * input that the focus can get to the clickable controls and that the back button leaves the page.
 * Each test opens its page, lets the stage run so that the page can appear, then calls
 * CheckAllIsReached and after it LeaveByPad. That order matters, because leaving takes away the
 * controls to be checked.
 */
using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests.Menus;

/// <summary>Tests that players with only a gamepad can reach every control on a page and leave the page again.</summary>
public sealed class PagesByPadTest
{
    /// <summary>Gamepad buttons.</summary>
    private const int Back = 1, Down = 12;

    private static readonly Vector2[] directions = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    private StartedGame game = null!;

    [SetUp]
    public void SetUp()
    {
        game = new();
        game.Stage.Stage.Platform.Notices.IsAvailable = true;
    }

    [TearDown]
    public void TearDown() => game.Dispose();

    [TestCase(RewardADSPopup.PageName)]
    [TestCase(SettingsPopup.PageName)]
    [TestCase(CloudInfoPopup.PageName)]
    public void APageOfTheMenus(string name)
    {
        UiController.Open(name);
        game.Stage.Run(1);
        CheckAllIsReached();
        LeaveByPad();
        Assert.That(UiController.IsPageOpen(name), Is.False);
    }

    /// <summary>
    /// The first two types must still be showing after the back button was pressed, so for them the
    /// test proves that the popup can't be dismissed this way.
    /// </summary>
    [TestCase(OverlayPopupType.GDPR, false)]
    [TestCase(OverlayPopupType.UpdateRequired, false)]
    [TestCase(OverlayPopupType.LeftDuel, true)]
    [TestCase(OverlayPopupType.Rating, true)]
    [TestCase(OverlayPopupType.Error, true)]
    public void APopupOverAll(OverlayPopupType type, bool canBeLeft)
    {
        OverlayPopupController.I.ShowPopup(type);
        game.Stage.Run(1);
        CheckAllIsReached();
        LeaveByPad();
        Assert.That(OverlayPopupController.I.HasNoActivePopup(), Is.EqualTo(canBeLeft));
    }

    [Test]
    public void TheSeasonsFilm()
    {
        BattlePassManager.ShowPreview();
        game.Stage.Run(SeasonFilm.Length + 1);
        CheckAllIsReached();
        LeaveByPad();
        Assert.That(UiController.IsPageOpen(VideoProvider.PageName), Is.False);
    }

    private void LeaveByPad() => Press(Back, 2);

    private void Press(int button, double seconds) => game.Stage.PressPad(button, seconds);

    /// <summary>Checks that every control that can be clicked can also be selected with the direction buttons.</summary>
    private void CheckAllIsReached()
    {
        var events = EventSystem.Current;
        Press(Down, 0.1);                                   // selects the first control if the page hasn't selected any
        var reached = new HashSet<SceneObject>();
        // Breadth-first search from the selected control. Every control found is tried in all four
        // directions and is selected again before each try, because the previous move may have
        // shifted the selection. Objects seen before are dropped, which ends the search.
        var next = new Queue<SceneObject?>([events.Selected]);
        while (next.TryDequeue(out var at))
        {
            if (at is null || !reached.Add(at)) continue;
            foreach (var direction in directions)
            {
                events.Select(at);
                at.Get<Selectable>()!.OnMove(direction);
                next.Enqueue(events.Selected);
            }
        }

        // A control counts only if a hit test at its middle finds it or something inside it, so
        // covered controls aren't demanded.
        var pressable = game.Stage.Stage.FindAll<Selectable>()
            .Where(static it => it is { IsNavigable: true, IsInteractable: true })
            .Where(it => events.FindFirst(Canvas.MiddleOf(it.Rect))?.Object.GetInParents<Selectable>() == it)
            .Select(static it => it.Object).ToList();
        // An empty list would let the next assertion pass without checking anything.
        Assert.That(pressable, Is.Not.Empty);
        Assert.That(pressable.Except(reached).Select(static it => it.Path), Is.Empty);
    }
}
