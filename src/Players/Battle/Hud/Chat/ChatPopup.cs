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
/// Popup above the chat button with the player's equipped emoji and phrases. It closes after each message and doesn't pause the battle.
/// </summary>
public sealed class ChatPopup : UIScript
{
    private const string OpenAnim = "OpenAnim", CloseAnim = "CloseAnim";

    private const float EmojiWidth = 128, EmojiHeight = 116, EmojiGap = 12, PhraseGap = 8;
    private const float Padding = 24, TabGap = 16, MuteGap = 18, MuteHeight = 64, SwitchWidth = 128;
    private const float ContentWidth = 3 * EmojiWidth + 2 * EmojiGap, ContentHeight = 3 * EmojiHeight + 2 * EmojiGap;
    private const float CardWidth = ContentWidth + 2 * Padding;
    private const float CardHeight = Padding + Style.MinTouchSize + TabGap + ContentHeight + MuteGap + MuteHeight + Padding;

    /// <summary>Distance from the bottom of the screen to the popup, in canvas units.</summary>
    private const float CardBottom = 136;

    /// <summary>Length of the tail that points from the popup to the chat button, in canvas units.</summary>
    private const float TailLength = 28;

    private readonly RectTransform chatButton;
    private readonly TabSwitch tabs;
    private readonly SceneObject[] panels;
    private readonly Animator animator;
    private readonly FocusScope focusScope = new();

    private ChatPopup(RectTransform chatButton, TabSwitch tabs, SceneObject[] panels, Animator animator)
    {
        (this.chatButton, this.tabs, this.panels, this.animator) = (chatButton, tabs, panels, animator);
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
    /// <param name="chatButton">The chat button. Touching it doesn't close the popup, because the button does that itself.</param>
    public static ChatPopup Build(PageMaker make, RectTransform parent, Archer archer, RectTransform chatButton)
    {
        bool isLeft = archer.Side == Side.Right;
        float tailInset = Style.MinTouchSize * 1.5f + 16;
        var card = make.Paper.Paint(
            parent, "Chat",
            (p, s) => CardParts.TipCard(p, SkiaSharp.SKRect.Create(0, 0, s.X, s.Y), new(isLeft ? tailInset : s.X - tailInset, s.Y + TailLength)),
            ("chat", isLeft), overhang: 60);
        card.IsPointerTarget = true;
        card.Rect.Pivot = new(isLeft ? 0 : 1, 0);
        card.Rect.Anchor(card.Rect.Pivot.X, 0).AnchoredPosition = new(isLeft ? Style.SideMargin : -Style.SideMargin, CardBottom);
        card.Rect.SizeDelta = new(CardWidth, CardHeight);

        var tabs = TabSwitch.Build(make, card.Rect);
        tabs.Object.Rect.Place(Padding, Padding, ContentWidth, Style.MinTouchSize);
        var customization = MultiplayerStuff.I.GetPlayerData((byte)archer.Side).Customization;
        SceneObject[] panels =
        [
            AddPanel(CustomizeItemType.Emoji, FullCustomization.EmojiSlotCount, 3, new(EmojiWidth, EmojiHeight), EmojiGap),
            AddPanel(CustomizeItemType.Phrase, FullCustomization.PhraseSlotCount, 1, new(ContentWidth, (ContentHeight - 5 * PhraseGap) / 6), PhraseGap),
        ];

        float muteTop = CardHeight - Padding - MuteHeight;
        make.Text(card.Rect, "lbl_mute").Rect.Place(Padding + 4, muteTop, ContentWidth - SwitchWidth - 20, MuteHeight);
        var mute = make.Switch(card.Rect);
        mute.Rect.Place(CardWidth - Padding - SwitchWidth, muteTop, SwitchWidth, MuteHeight);
        mute.ValueChanged += Mute;

        var popup = card.Object.Add(new ChatPopup(chatButton, tabs, panels, PaperMotion.Panel(card.Rect, OpenAnim, CloseAnim)));
        tabs.SetupDynamicButton(panels.Length, popup.SelectPanel);
        tabs.SetTabText(0, Localization.Get($"lbl_kind_{CustomizeItemType.Emoji}"));
        tabs.SetTabText(1, Localization.Get($"lbl_kind_{CustomizeItemType.Phrase}"));
        popup.SelectPanel(1);
        card.Object.Add(new UIOnHardBack { Clicked = popup.Hide });
        card.Object.SetActive(false);
        return popup;

        SceneObject AddPanel(CustomizeItemType kind, int slotCount, int columns, Vector2 size, float gap)
        {
            var panel = new SceneObject($"{kind}", card.Rect);
            panel.Rect.Place(Padding, Padding + Style.MinTouchSize + TabGap, ContentWidth, ContentHeight);
            var (ids, items) = (customization.GetChatSlots(kind), CustomizationItemSettings.Of(kind).GetItems());
            for (int i = 0; i < slotCount; i++)
            {
                var item = i < ids.Count && ids[i] != 0 ? items.FirstOrDefault(one => one.BaseType == ids[i]) : null;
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
        focusScope.TakeFocus(panels.First(static panel => panel.IsActive).GetInChildren<Button>()?.Object);
    }

    /// <summary>
    /// Closes the popup. The battle ignores keyboard and gamepad input until the next frame, so the key that closes the popup has no other
    /// effect.
    /// </summary>
    public void Hide()
    {
        if (!IsShown) return;
        IsShown = false;
        SoundManager.PlaySound("PopupClose");
        animator.SetTrigger(CloseAnim);
        RunNextFrame(focusScope.ReturnFocus);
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

    /// <summary>Closes the popup if the player touches anything except the popup and the chat button.</summary>
    private void OnTouchDown()
    {
        if (!IsShown) return;
        var touched = EventSystem.Current.FindFirst(Stage.Input.Touches[0].Position)?.Object.Transform;
        bool isInside = touched is not null && (touched.IsWithin(Transform) || touched.IsWithin(chatButton));
        if (!isInside) Hide();
    }

    private void SelectPanel(int index)
    {
        tabs.SelectTab(index, force: true);
        for (int i = 0; i < panels.Length; i++) panels[i].SetActive(i == index);
    }
}
