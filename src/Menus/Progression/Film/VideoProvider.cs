using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// Full-screen page that plays a cutscene, with the menu music suspended. The player can skip the cutscene with a click or Escape. It
/// pauses while an overlay popup covers it. After the last scene, the page stays open until the player closes it or continues to the
/// rewards.
/// </summary>
public sealed class VideoProvider : UIScript
{
    public const string PageName = "VideoProvider";

    /// <summary>When the buttons appear, in seconds from the start of the cutscene.</summary>
    private const float ButtonsTime = 7.6f;

    private readonly Parts parts;
    private readonly FocusScope focusScope = new();
    private string clip = "";
    private Action? onAction, onClose, onFinished;
    private SeasonFilm? film;
    private bool isLeaving;

    private VideoProvider(Parts parts)
    {
        this.parts = parts;
        parts.Anywhere.Clicked += CloseButton;
        parts.Cross.Clicked += CloseButton;
        parts.Back.Clicked = CloseButton;
        parts.Action.Clicked += ActionButton;
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var root = new SceneObject(PageName, pages.Object.Rect).Rect.Stretch();
        // The page has its own canvas, so nothing below it needs to be drawn.
        root.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = ExtraLayerUI.Order - 1 });
        root.Object.Add<Raycaster>();
        root.Object.Add<HitArea>();
        var anywhere = root.Object.Add<ClickAnywhereButton>();
        var screen = new SceneObject("Screen", root).Rect.Stretch();

        var action = make.Button(root, "lbl_rewards", gold: true, size: 56);
        action.Rect.Pivot = new(1, 0);
        action.Rect.Anchor(1, 0).AnchoredPosition = new(-Style.SideMargin, Style.H - MenuParts.RowTop - MenuParts.RowHeight);
        action.Rect.SizeDelta = new(432, MenuParts.RowHeight);

        var cross = make.Button(root, icon: Icon.Cross);
        cross.Rect.Pivot = new(1, 1);
        cross.Rect.Anchor(1, 1).AnchoredPosition = new(-Style.SideMargin, -Style.TopMargin);
        cross.Rect.SizeDelta = new(Style.MinTouchSize);
        cross.SetNeighbour(-Vector2.UnitY, action);
        action.SetNeighbour(Vector2.UnitY, cross);

        pages.AddPage(PageName, root.Object.Add<UiPanel>(), isPopup: true);
        root.Object.SetActive(false);
        root.Object.Add(new VideoProvider(new(anywhere, screen, action, cross, root.Object.Add<UIOnHardBack>())));
    }

    /// <summary>Opens the page and plays a cutscene. Call this while a transition covers the screen.</summary>
    /// <param name="id">ID of the cutscene.</param>
    /// <param name="onAction">Called after the player has pressed the rewards button, while a transition covers the screen.</param>
    /// <param name="onClose">
    /// Called after the player has closed the cutscene, while a transition covers the screen. Called immediately if there is no cutscene
    /// with this ID.
    /// </param>
    /// <param name="onFinished">Called when the cutscene ends or the player leaves it, before the other callbacks.</param>
    public static void Play(GameVideoId id, Action? onAction, Action? onClose, Action? onFinished = null)
    {
        if (SettingsProvider.GetGameVideoSettings().GetClip(id) is not { } clip || UiController.GetPanel<VideoProvider>(PageName) is not { } player)
        {
            onClose?.Invoke();
            return;
        }
        player.clip = clip;
        player.onAction = onAction;
        player.onClose = onClose;
        player.onFinished = onFinished;
        UiController.Open(PageName);
    }

    protected override void OnEnabled()
    {
        isLeaving = false;
        ShowButtons(false);
        film = Templates.Create(clip, parts.Screen)!.Get<SeasonFilm>()!;
        focusScope.TakeFocus(parts.Anywhere.Object, isOnlyControl: true);
        StartRoutine(Run(film));
    }

    protected override void OnDisabled()
    {
        film?.Object.Destroy();
        film = null;
        if (!IsBeingDestroyed) focusScope.ReturnFocus();
    }

    private IEnumerator Run(SeasonFilm film)
    {
        yield return null;                                  // the menu music starts when the menus open, so suspend it a frame later
        SoundManager.SuspendMusic(true);
        while (!film.IsReady || UITransitionEffect.I.IsPlaying) yield return null;

        while (film.Seconds < ButtonsTime)
        {
            film.IsPlaying = OverlayPopupController.I.HasNoActivePopup();
            yield return null;
        }
        ShowButtons(true);
        focusScope.TakeFocus(parts.Action.Object);

        while (film.Seconds < SeasonFilm.Length) yield return null;
        Finish();
    }

    private void ActionButton() => Leave(onAction);

    private void CloseButton() => Leave(onClose);

    private void Leave(Action? next)
    {
        if (isLeaving) return;
        isLeaving = true;
        Finish();
        UITransitionEffect.I.PlayTransition(() =>
        {
            SoundManager.SuspendMusic(false);
            UiController.Close(PageName);
            next?.Invoke();
        });
    }

    private void Finish()
    {
        onFinished?.Invoke();
        onFinished = null;
    }

    private void ShowButtons(bool on)
    {
        parts.Action.Object.SetActive(on);
        parts.Cross.Object.SetActive(on);
        parts.Anywhere.Interactable = !on;
    }

    private sealed record Parts(ClickAnywhereButton Anywhere, RectTransform Screen, Button Action, Button Cross, UIOnHardBack Back);
}
