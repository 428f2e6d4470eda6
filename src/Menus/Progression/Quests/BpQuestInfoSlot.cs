/*
 * Builds the card's controls once and refills them whenever Init receives a slot. A derived
 * class's static Build calls BuildCard, puts its own controls into the returned bottom row and
 * only then creates the component, whose constructors hook up the clicks. Init stores the slot and
 * section, which derived click handlers read later, and switches between panels that BuildCard
 * laid over one another: quest or empty, pale or golden, bottom row or locked button.
 */
using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>
/// Card that shows a quest and its experience reward. Battle pass quests are golden, and locked until the player buys the pass. An empty
/// slot shows the time until the next quest.
/// </summary>
internal abstract class BpQuestInfoSlot : UIScript
{
    public const float Height = 232;

    private const float Strip = 6, PictureEdge = 14, PictureWidth = 132, PictureSize = 96, PictureCenter = 92, StarCenter = 32;
    /// <summary>
    /// The values depend on one another. TextLeft is PictureEdge + PictureWidth + Edge, 14 + 132 +
    /// 24 = 170. The text ends 20 + 104 = 124 below the card's top and the bottom row begins 232 -
    /// 24 - 72 = 136 below it, which leaves a gap of 12.
    /// </summary>
    private const float TextLeft = 170, TextTop = 20, TextHeight = 104, Edge = 24, BottomRowHeight = 72, EmptySize = 40;

    private readonly Parts parts;

    protected BpQuestInfoSlot(Parts parts)
    {
        this.parts = parts;
        parts.Locked.Clicked += BpPurchasePopup.Show;
    }

    /// <summary>
    /// Starts as a new slot rather than null, so it can be read before the first Init.
    /// </summary>
    public QuestSlotData Slot { get; private set; } = new();

    protected QuestSectionType Section { get; private set; }

    /// <summary>Star icon on the card, from which earned experience flies to the page header.</summary>
    protected RectTransform Star => parts.Star;

    public virtual void Init(QuestSlotData slot, QuestSectionType section)
    {
        Slot = slot;
        Section = section;

        // Eligibility picks what fills the bottom of the card: the derived class's controls, or
        // the button that opens the purchase popup.
        bool isOpen = QuestManager.IsSlotEligible(slot);
        parts.Quest.SetActive(!slot.isEmptySlot);
        parts.Empty.SetActive(slot.isEmptySlot);
        parts.FreeBackground.SetActive(slot.isFreeSlot);
        parts.PassBackground.SetActive(!slot.isFreeSlot);
        parts.BottomRow.Object.SetActive(isOpen);
        parts.Locked.Object.SetActive(!isOpen);

        // The panels follow isEmptySlot, but this exit follows the missing quest data. Only the
        // timer is started then, and the picture, reward and text keep their former values.
        if (slot.questStorageData is not { } quest)
        {
            parts.Time.StartTimer(QuestManager.GetTimeLeftToReset(section));
            return;
        }

        var settings = SettingsProvider.GetQuestSettings();
        parts.Picture.Sprite = Sprites.Get(settings.GetIconQuestByType(quest.Type));
        parts.Experience.Text = NumberFormatHelper.Format(settings.GetReward(slot.questDifficulty));
        LocalizationItem.Set(parts.Text, quest.Description);
    }

    /// <summary>Creates the card with an empty bottom row. Derived classes add their own controls to that row.</summary>
    protected static Parts BuildCard(PageMaker make, RectTransform parent)
    {
        var card = new SceneObject("Quest", parent).Rect;
        var quest = new SceneObject("Full", card).Rect.Stretch();
        // Both backgrounds belong to the quest panel, so an empty slot hides them too. They are
        // created before the window and text, which have to lie over them.
        var pale = AddBackground("Pale", static p => p.World.Tone(4), null);
        var golden = AddBackground("Golden", static _ => Style.GoldDark, Rarity.Worlds[3].Tone(1));

        var window = make.Paper.Paint(
            quest, "Window", static (p, size) => p.Hole(p.World.Tone(6.2f), 5, Box(0, 0, size.X, size.Y, PictureEdge)), "quest window");
        window.Rect.Place(PictureEdge, PictureEdge, PictureWidth, Height - 2 * PictureEdge);
        var picture = new SceneObject("Picture", window.Rect).Add(new Image { IsPointerTarget = false });
        // PictureCenter counts from the top of the card, but the anchor is the top of the window,
        // which lies PictureEdge lower: -92 + 14 = -78.
        picture.Rect.Anchor(0.5f, 1).AnchoredPosition = new(0, -PictureCenter + PictureEdge);
        picture.Rect.SizeDelta = new(PictureSize);
        var experience = make.Paper.IconLabel(window.Rect, Icon.Star, "", color: make.World.Tone(0));
        var star = (RectTransform)experience.Rect.Parent!;
        star.Anchor(0.5f, 0).AnchoredPosition = new(0, StarCenter);

        var text = make.Paper.Text(quest, "");
        text.Style = text.Style with { VerticalAlign = VerticalAlign.Top };
        (text.Rect.AnchorMin, text.Rect.AnchorMax) = (new(0, 1), Vector2.One);
        (text.Rect.OffsetMin, text.Rect.OffsetMax) = (new(TextLeft, -TextTop - TextHeight), new(-Edge, -TextTop));

        var bottomRow = AddBottomRow("Foot");
        var locked = make.Button(AddBottomRow("Closed"), "lbl_quests_needpass", Icon.Lock);
        locked.Rect.Stretch();

        var empty = make.Paper.Paint(
            card, "Empty", static (p, size) => p.Hole(p.World.Tone(7), 8, Box(0, 0, size.X, size.Y, Style.CornerRadius)), "empty quest").Rect.Stretch();
        var time = make.Paper.IconLabel(empty, Icon.Clock, "", EmptySize, make.World.Tone(3));
        return new(
            Card: card,
            Quest: quest.Object,
            FreeBackground: pale,
            PassBackground: golden,
            Picture: picture,
            Star: star,
            Experience: experience,
            Text: text,
            BottomRow: bottomRow,
            Locked: locked,
            Empty: empty.Object,
            Time: time.Object.Add<UITimerCounter>());

        SceneObject AddBackground(string name, Func<Paper, SKColor> strip, SKColor? face)
        {
            // The drawing depends on the captured strip and face, so the key includes the name to
            // keep the pale and golden pictures apart.
            var background = make.Paper.Paint(
                quest, name,
                (p, size) => CardParts.Card(p, Box(0, 0, size.X, size.Y, Style.CornerRadius), strip(p), Strip, face),
                ("quest", name), overhang: 30);
            background.Rect.Stretch();
            return background.Object;
        }

        // Both calls yield the same rectangle, 24 to 96 above the card's bottom edge, so Init must
        // show the content of only one.
        RectTransform AddBottomRow(string name)
        {
            var place = new SceneObject(name, quest).Rect;
            (place.AnchorMin, place.AnchorMax) = (default, new(1, 0));
            (place.OffsetMin, place.OffsetMax) = (new(TextLeft, Edge), new(-Edge, Edge + BottomRowHeight));
            return place;
        }
    }

    protected sealed record Parts(
        RectTransform Card, SceneObject Quest, SceneObject FreeBackground, SceneObject PassBackground, Image Picture, RectTransform Star,
        Label Experience, Label Text, RectTransform BottomRow, Button Locked, SceneObject Empty, UITimerCounter Time);
}
