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
/// The moods and phrases that the player has brought, on a card above the button that opens it. One press says something, and closes it. The battle goes on
/// behind it.
/// </summary>
public sealed class ChatPopup : UIScript
{
    private const string OpenAnim = "OpenAnim", CloseAnim = "CloseAnim";

    private const float Cell = 128, Tall = 116, Gap = 12, Pad = 24, Line = 8, TabGap = 16, FootGap = 18, Foot = 64, SwitchWidth = 128;
    private const float Inside = 3 * Cell + 2 * Gap, Rows = 3 * Tall + 2 * Gap;
    private const float Wide = Inside + 2 * Pad, High = Pad + Style.Touch + TabGap + Rows + FootGap + Foot + Pad;

    /// <summary>From the bottom of the screen, and from there to the end of its tail above the button.</summary>
    private const float Bottom = 136, TailLength = 28;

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

    /// <param name="archer">The player's.</param>
    /// <param name="opener">The button that it stands above.</param>
    public static ChatPopup Build(PageMaker make, RectTransform parent, Archer archer, RectTransform opener)
    {
        bool isLeft = archer.Side == Side.Right;
        float tail = Style.Touch * 1.5f + 16;
        var card = make.Paper.Paint(
            parent, "Chat", (p, s) => CardParts.TipCard(p, SkiaSharp.SKRect.Create(0, 0, s.X, s.Y), new(isLeft ? tail : s.X - tail, s.Y + TailLength)), ("chat", isLeft), overhang: 60);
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

    /// <summary>The key that has closed it means nothing else in this frame.</summary>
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

    /// <summary>The player touches something else.</summary>
    private void OnTouchDown()
    {
        if (!IsShown || (EventSystem.Current.FindFirst(Stage.Input.Touches[0].Position)?.Object.Transform is { } hit && (hit.IsBelow(Transform) || hit.IsBelow(opener)))) return;
        Hide();
    }

    private void SelectPanel(int index)
    {
        tabs.SelectTab(index, force: true);
        for (int i = 0; i < panels.Length; i++) panels[i].SetActive(i == index);
    }
}
