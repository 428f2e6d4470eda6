using System.Numerics;
using Kelthorn.App;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Popup above the chat button with the emoji and phrases that the player has equipped. It closes after each message. The battle
/// continues behind it.
/// </summary>
public sealed class ChatPopup : UIScript
{
    private const string OpenAnim = "OpenAnim", CloseAnim = "CloseAnim";

    private const float Cell = 128, Tall = 116, Gap = 12, Line = 8;
    private const float Pad = 24, TabGap = 16, FootGap = 18, Foot = 64, SwitchWidth = 128;
    private const float Inside = 3 * Cell + 2 * Gap, Rows = 3 * Tall + 2 * Gap;
    private const float Wide = Inside + 2 * Pad, High = Pad + Style.Touch + TabGap + Rows + FootGap + Foot + Pad;

    /// <summary>Distance from the bottom of the screen to the popup, in canvas units.</summary>
    private const float Bottom = 136;

    /// <summary>Length of the tail that points from the popup to the chat button, in canvas units.</summary>
    private const float TailLength = 28;

    private readonly RectTransform opener;
    private readonly TabSwitch tabs;
    private readonly SceneObject[] panels;
    private readonly Animator animator;
    private readonly FocusScope keys = new();

    private ChatPopup(RectTransform opener, TabSwitch tabs, SceneObject[] panels, Animator animator)
    {
        (this.opener, this.tabs, this.panels, this.animator) = (opener, tabs, panels, animator);
        animator.Ended += trigger =>
        {
            if (trigger == CloseAnim && !IsShown) Object.SetActive(false);
        };
    }

    public bool IsShown { get; private set; }

    /// <summary>Creates the popup. It is hidden until <see cref="Show"/> is called.</summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="parent">Parent of the popup.</param>
    /// <param name="archer">The player's archer.</param>
    /// <param name="opener">The chat button. Touching it doesn't close the popup, because the button does that itself.</param>
    public static ChatPopup Build(PageMaker make, RectTransform parent, Archer archer, RectTransform opener)
    {
        bool isLeft = archer.Side == Side.Right;
        float tailInset = Style.Touch * 1.5f + 16;
        var card = make.Paper.Paint(
            parent, "Chat",
            (p, s) => CardParts.TipCard(p, SkiaSharp.SKRect.Create(0, 0, s.X, s.Y), new(isLeft ? tailInset : s.X - tailInset, s.Y + TailLength)),
            ("chat", isLeft), overhang: 60);
        card.IsTarget = true;
        card.Rect.Pivot = new(isLeft ? 0 : 1, 0);
        card.Rect.Anchor(card.Rect.Pivot.X, 0).AnchoredPosition = new(isLeft ? Style.Side : -Style.Side, Bottom);
        card.Rect.SizeDelta = new(Wide, High);

        var tabs = TabSwitch.Build(make, card.Rect);
        tabs.Object.Rect.Place(Pad, Pad, Inside, Style.Touch);
        var brought = MultiplayerStuff.I.GetPlayerData((byte)archer.Side).Customization;
        SceneObject[] panels =
        [
            AddPanel(CustomizeItemType.Emoji, FullCustomization.EmojiSlotCount, 3, new(Cell, Tall), Gap),
            AddPanel(CustomizeItemType.Phrase, FullCustomization.PhraseSlotCount, 1, new(Inside, (Rows - 5 * Line) / 6), Line),
        ];

        float foot = High - Pad - Foot;
        make.Text(card.Rect, "lbl_mute").Rect.Place(Pad + 4, foot, Inside - SwitchWidth - 20, Foot);
        var mute = make.Switch(card.Rect);
        mute.Rect.Place(Wide - Pad - SwitchWidth, foot, SwitchWidth, Foot);
        mute.ValueChanged += Mute;

        var popup = card.Object.Add(new ChatPopup(opener, tabs, panels, PaperMotion.Panel(card.Rect, OpenAnim, CloseAnim)));
        tabs.SetupDynamicButton(panels.Length, popup.SelectPanel);
        tabs.SetTabText(0, Localization.Get($"lbl_kind_{CustomizeItemType.Emoji}"));
        tabs.SetTabText(1, Localization.Get($"lbl_kind_{CustomizeItemType.Phrase}"));
        popup.SelectPanel(1);
        card.Object.Add(new UIOnHardBack { Clicked = popup.Hide });
        card.Object.SetActive(false);
        return popup;

        SceneObject AddPanel(CustomizeItemType kind, int places, int columns, Vector2 size, float gap)
        {
            var panel = new SceneObject($"{kind}", card.Rect);
            panel.Rect.Place(Pad, Pad + Style.Touch + TabGap, Inside, Rows);
            var (said, items) = (brought.GetSaid(kind), CustomizationItemSettings.Of(kind).GetItems());
            for (int i = 0; i < places; i++)
            {
                var item = i < said.Count && said[i] != 0 ? items.FirstOrDefault(one => one.BaseType == said[i]) : null;
                ChatMsgButton.Build(make, panel.Rect, item).Object.Rect.Place(i % columns * (size.X + gap), i / columns * (size.Y + gap), size.X, size.Y);
            }
            return panel;
        }
    }

    public void Show()
    {
        if (IsShown) return;
        IsShown = true;
        SoundManager.PlaySound("PopupOpen");
        Object.SetActive(true);
        animator.SetTrigger(OpenAnim);
        keys.Take(panels.First(static panel => panel.IsActive).GetInChildren<Button>()?.Object);
    }

    /// <summary>
    /// Closes the popup. The battle doesn't receive keys until the next frame, so that the key that closed the popup does nothing else.
    /// </summary>
    public void Hide()
    {
        if (!IsShown) return;
        IsShown = false;
        SoundManager.PlaySound("PopupClose");
        animator.SetTrigger(CloseAnim);
        RunNextFrame(keys.GiveBack);
    }

    protected override void OnCreated()
    {
        var (chat, touch) = (ChatController.I, GameInputManager.Touch);
        Listen(() => chat.MessageSent += OnMessageSent, () => chat.MessageSent -= OnMessageSent);
        Listen(() => touch.TouchDown += OnTouchDown, () => touch.TouchDown -= OnTouchDown);
    }

    private static void Mute(bool isMuted)
    {
        ChatController.I.IsChatMuted = isMuted;
        if (isMuted) AnalyticsAggregator.LogMuteTextOrEmoji();
    }

    private void OnMessageSent(ChatMessage message) => Hide();

    /// <summary>Closes the popup if the player touches anything outside the popup and its button.</summary>
    private void OnTouchDown()
    {
        if (!IsShown) return;
        var touched = EventSystem.Current.FindFirst(Stage.Input.Touches[0].Position)?.Object.Transform;
        bool isInside = touched is not null && (touched.IsBelow(Transform) || touched.IsBelow(opener));
        if (!isInside) Hide();
    }

    private void SelectPanel(int index)
    {
        tabs.SelectTab(index, force: true);
        for (int i = 0; i < panels.Length; i++) panels[i].SetActive(i == index);
    }
}
