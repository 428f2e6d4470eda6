using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>Row that shows the progress of a quest after a battle. The row turns golden if the quest is complete.</summary>
internal sealed class BpQuestInfoProgress : UIScript
{
    public const float Height = 84;

    /// <summary>
    /// Flex weight of the progress bar, which determines its share of the spare width. The text has a weight of 1. Small, because the text
    /// needs most of the space in narrow windows.
    /// </summary>
    private const float BarShare = 0.14f;

    private const float Round = 22, PictureSize = 60, Side = 16, TextSize = 24, MinBarWidth = 160, BarHeight = 36, StarsWidth = 96;

    private readonly Parts parts;
    private QuestProgressEntry entry;

    private BpQuestInfoProgress(Parts parts) => this.parts = parts;

    public bool IsDone => entry.NewProgress >= Goal;

    private int Goal => entry.Slot.questStorageData!.Current!.ProgressBar;

    public static BpQuestInfoProgress Build(PageMaker make, RectTransform parent)
    {
        var row = make.Paper.Card(parent, cornerRadius: Round, stripHeight: 5);
        row.Object.Name = "Quest";
        var done = make.Paper.Paint(
            row, "Done", static (p, size) => p.Fill(Rarity.Worlds[3].Tone(1.3f), Box(0, 0, size.X, size.Y, Round)), "quest done");
        done.Rect.Stretch();

        var line = new SceneObject("Line", row).Rect.Stretch(Side, 0, Side);
        line.Object.Add(new HorizontalLayout { Spacing = Side, Alignment = new(0, 0.5f) });
        var picture = new SceneObject("Picture", line).Add(new Image { IsPointerTarget = false });
        picture.Rect.SizeDelta = new(PictureSize);
        var text = make.Paper.Text(line, "", TextSize);
        text.Object.Add(new LayoutElement { PreferredWidth = 0, PreferredHeight = Height, FlexWeight = 1 });

        var bar = make.Paper.Bar(line);
        var place = (RectTransform)bar.Rect.Parent!;
        place.SizeDelta = new(MinBarWidth, BarHeight);
        place.Object.Add(new LayoutElement { PreferredWidth = MinBarWidth, PreferredHeight = BarHeight, FlexWeight = BarShare });

        var stars = new SceneObject("Stars", line).Rect;
        stars.SizeDelta = new(StarsWidth, Height);
        return row.Object.Add(new BpQuestInfoProgress(new(picture, text, bar, make.Paper.IconLabel(stars, Icon.Star, ""), done)));
    }

    public void Init(QuestProgressEntry newEntry)
    {
        entry = newEntry;
        var settings = SettingsProvider.GetQuestSettings();
        var quest = newEntry.Slot.questStorageData!;
        parts.Picture.Sprite = Sprites.Get(settings.GetIconQuestByType(quest.Type));
        parts.Stars.Text = NumberFormatHelper.Format(settings.GetReward(newEntry.Slot.questDifficulty));
        LocalizationItem.Set(parts.Text, quest.Description);
        ShowProgress(0);
        ShowDone(0);
    }

    /// <summary>Shows the progress bar at a given point in its animation.</summary>
    /// <param name="progress">Animation progress, from 0 (before the battle) to 1 (after the battle).</param>
    public void ShowProgress(float progress)
    {
        float before = entry.Slot.currentProgress;
        float now = float.Lerp(before, entry.NewProgress, progress);
        parts.Bar.PreviousFraction = before / Goal;
        parts.Bar.Fraction = now / Goal;
        parts.Bar.Text = $"{NumberFormatHelper.Format((int)now)} / {NumberFormatHelper.Format(Goal)}";
    }

    /// <summary>Sets how far the golden background has faded in. Has no effect unless the quest is complete.</summary>
    /// <param name="progress">Fade progress, from 0 (invisible) to 1 (fully visible).</param>
    public void ShowDone(float progress) => parts.Done.Alpha = IsDone ? progress : 0;

    private sealed record Parts(Image Picture, Label Text, PaperBar Bar, Label Stars, Graphic Done);
}
