using System.Globalization;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;

namespace Kelthorn.Gallery.Flags;

/// <summary>One flag of the list, with what was decided about it. Pressed, it goes onto the large cloth.</summary>
internal sealed class FlagItem : Component
{
    public const float Width = 236, Height = 268;

    private const float ClothHeight = 176, LevelMargin = 8, LevelSize = 24;
    private const int LevelDigits = 4;

    private readonly Toggle moderated;
    private readonly TextField level;

    private FlagItem(FlagData flag, Toggle moderated, TextField level) => (Flag, this.moderated, this.level) = (flag, moderated, level);

    public FlagData Flag { get; }

    public bool IsChanged => moderated.IsOn != Flag.moderated || Level != Flag.level;

    private int Level => int.TryParse(level.Text, CultureInfo.InvariantCulture, out int typed) ? typed : Flag.level;

    public static FlagItem Build(PageMaker make, RectTransform parent, FlagData flag, Action<FlagData> onPressed)
    {
        var place = new SceneObject(flag.flagUid ?? "Flag", parent);
        var cloth = new SceneObject("Cloth", place.Rect).Add(new Image { Sprite = Draw(flag.stickersData, ClothHeight) });
        cloth.Rect.Place(0, 0, ClothHeight * Look.Flag.Aspect, ClothHeight);
        cloth.Object.Add<Button>().Clicked += () => onPressed(flag);
        var moderated = make.Switch(place.Rect, flag.moderated);
        moderated.Rect.Place(0, ClothHeight + 10, moderated.Rect.Width, moderated.Rect.Height);
        var level = AddLevel(make, place.Rect, 140, ClothHeight + 10, 76);
        level.Text = $"{flag.level}";
        place.SetActive(false);
        return place.Add(new FlagItem(flag, moderated, level));
    }

    /// <summary>A field in which a level can be read whole, though it is small.</summary>
    public static TextField AddLevel(PageMaker make, RectTransform parent, float x, float y, float width)
    {
        var field = make.Paper.Field(parent);
        ((RectTransform)field.Transform.Parent!).Place(x, y, width, Style.Touch);
        ((RectTransform)field.Label.Transform.Parent!).Stretch(LevelMargin, 0, LevelMargin);
        field.Label.Style = field.Label.Style with { Size = LevelSize };
        (field.Limit, field.Accepts) = (LevelDigits, static (_, _, typed) => char.IsAsciiDigit(typed));
        return field;
    }

    /// <summary>A flat cloth with all that is stuck on it; another thread paints it.</summary>
    public static Sprite Draw(IReadOnlyList<StickerPositionData> layout, float height) => new(new(height * Look.Flag.Aspect, height), canvas =>
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        canvas.ClipRect(new(0, 0, height * Look.Flag.Aspect, height));
        canvas.Clear(Team.You.Color);
        foreach (var sticker in layout) Look.Flag.Stick(paper, height, FlagPicture.GetDrawing(sticker.Type), sticker.PosX, sticker.PosY, sticker.Radius, sticker.Angle);
    }, "flag") { IsCostly = true };

    /// <summary>Writes what was decided into the flag.</summary>
    public void Apply() => (Flag.moderated, Flag.level) = (moderated.IsOn, Level);
}
