using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Icon of an arrow type in the workshop's list, with the arrow's level. The selected icon also shows an info symbol.</summary>
internal sealed class ArrowIconPanel : UIScript
{
    public const float Width = 124, Height = 178;

    private const float TextSize = 23;

    private readonly PageMaker make;
    private readonly PaperSlot slot;
    private readonly Label level;
    private readonly SceneObject info;

    private ArrowIconPanel(PageMaker make, ArrowheadType arrow, PaperSlot slot, Label level, SceneObject info) =>
        (this.make, ArrowType, this.slot, this.level, this.info) = (make, arrow, slot, level, info);

    public event Action Clicked { add => slot.Clicked += value; remove => slot.Clicked -= value; }

    public ArrowheadType ArrowType { get; }

    public RectTransform TooltipRoot => slot.Object.Rect;

    public static ArrowIconPanel Build(PageMaker make, RectTransform parent, CloudArrowType arrow)
    {
        var place = new SceneObject($"{arrow.ArrowType}", parent);
        var slot = make.Paper.Slot(place.Rect, (int)arrow.ArrowRarity - 1);
        slot.Object.Add<ClickSound>();
        slot.Object.Rect.Place(0, 0, Width, Width);

        string image = SettingsProvider.GetLocalArrowSettings().GetLocalArrowData(arrow.ArrowType)!.UIImage;
        var picture = new SceneObject("Arrow", slot.Inside).Add(new Image { Sprite = Sprites.Get(image), IsPointerTarget = false });
        picture.Rect.Stretch(4, 4, 4, 4);
        picture.Transform.SendToBack();

        var level = make.Paper.Text(place.Rect, "", TextSize, align: SkiaSharp.SKTextAlign.Center);
        level.Wraps = false;
        level.Rect.Place(-2, Width + 12, Width + 4, 32);

        UIBadge.Build(make, slot.Inside, BadgesManager.GetBadgeType(new Upgrade(UpgradeItemType.Arrows, arrow.ArrowType)));
        var info = make.Paper.Paint(slot.Inside, "Info", static (p, s) => ArrowCard.DrawInfo(p, Shape.P(s.X / 2, s.Y / 2)), "arrow info");
        info.Rect.SizeDelta = new(ArrowCard.InfoSize);
        info.Rect.Anchor(1, 0).AnchoredPosition = new(-20, 20);
        return place.Add(new ArrowIconPanel(make, arrow.ArrowType, slot, level, info.Object));
    }

    public void Refresh(bool isSelected)
    {
        int currentLevel = ProfileManager.GetArrowLevel(ArrowType);
        bool isLocked = currentLevel == 0;
        level.Text = isLocked ? Localization.Get("lbl_Locked") : $"{Localization.Get("lbl_Level")} {NumberFormatHelper.Format(currentLevel)}";
        level.Color = make.World.Tone(isSelected ? 0 : 2);
        slot.IsLocked = isLocked;
        slot.IsChosen = isSelected;
        info.SetActive(isSelected);
    }
}
