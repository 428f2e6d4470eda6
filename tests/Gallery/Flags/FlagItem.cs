using System.Globalization;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;

namespace Kelthorn.Gallery.Flags;

/// <summary>
/// A flag in the moderation list, with controls to approve it and to correct the player's level. Clicking the flag shows it at full size.
/// </summary>
internal sealed class FlagItem : Component
{
    /// <summary>Size of an item in the list, in canvas units.</summary>
    public const float Width = 236, Height = 268;

    /// <summary>Height of the flag, in canvas units.</summary>
    private const float FlagHeight = 176;

    /// <summary>Left and right padding in the level text field, in canvas units.</summary>
    private const float LevelMargin = 8;

    /// <summary>Font size in the level text field, in canvas units.</summary>
    private const float LevelFontSize = 24;

    /// <summary>Maximum number of digits in the level text field.</summary>
    private const int MaxLevelDigits = 4;

    private readonly Toggle moderatedToggle;
    private readonly TextField levelField;

    private FlagItem(FlagData flag, Toggle moderatedToggle, TextField levelField) =>
        (Flag, this.moderatedToggle, this.levelField) = (flag, moderatedToggle, levelField);

    public FlagData Flag { get; }

    /// <summary>Whether the moderator has made changes that <see cref="Apply"/> hasn't copied to the flag yet.</summary>
    public bool IsChanged => moderatedToggle.IsOn != Flag.moderated || Level != Flag.level;

    /// <summary>The level in the text field, or the flag's current level if the field is empty.</summary>
    private int Level => int.TryParse(levelField.Text, CultureInfo.InvariantCulture, out int typed) ? typed : Flag.level;

    /// <summary>Creates a list item for a flag. The item is hidden at first.</summary>
    /// <param name="make">Creates the item's controls.</param>
    /// <param name="parent">Parent of the item.</param>
    /// <param name="flag">Flag to moderate.</param>
    /// <param name="onPressed">Called when the moderator clicks the flag.</param>
    public static FlagItem Build(PageMaker make, RectTransform parent, FlagData flag, Action<FlagData> onPressed)
    {
        var item = new SceneObject(flag.flagUid ?? "Flag", parent);
        var cloth = new SceneObject("Cloth", item.Rect).Add(new Image { Sprite = Draw(flag.stickersData, FlagHeight) });
        cloth.Rect.Place(0, 0, FlagHeight * Look.Flag.Aspect, FlagHeight);
        cloth.Object.Add<Button>().Clicked += () => onPressed(flag);

        var moderatedToggle = make.Switch(item.Rect, flag.moderated);
        moderatedToggle.Rect.Place(0, FlagHeight + 10, moderatedToggle.Rect.Width, moderatedToggle.Rect.Height);
        var levelField = AddLevelField(make, item.Rect, 140, FlagHeight + 10, 76);
        levelField.Text = $"{flag.level}";

        item.SetActive(false);
        return item.Add(new FlagItem(flag, moderatedToggle, levelField));
    }

    /// <summary>Creates a compact text field for a player level. Its smaller font and margins leave room for all digits.</summary>
    public static TextField AddLevelField(PageMaker make, RectTransform parent, float x, float y, float width)
    {
        var field = make.Paper.Field(parent);
        ((RectTransform)field.Transform.Parent!).Place(x, y, width, Style.MinTouchSize);
        ((RectTransform)field.Label.Transform.Parent!).Stretch(LevelMargin, 0, LevelMargin);
        field.Label.Style = field.Label.Style with { Size = LevelFontSize };
        field.MaxLength = MaxLevelDigits;
        field.Accepts = static (_, _, typed) => char.IsAsciiDigit(typed);
        return field;
    }

    /// <summary>Creates a flag sprite with the given stickers. The sprite is painted on another thread.</summary>
    /// <param name="layout">Type, position, size and angle of each sticker.</param>
    /// <param name="height">Height of the flag, in canvas units.</param>
    public static Sprite Draw(IReadOnlyList<StickerPositionData> layout, float height) => new(new(height * Look.Flag.Aspect, height), canvas =>
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        canvas.ClipRect(new(0, 0, height * Look.Flag.Aspect, height));
        canvas.Clear(Team.You.Color);
        foreach (var sticker in layout)
            Look.Flag.DrawSticker(paper, height, FlagPicture.GetDrawing(sticker.Type), sticker.PosX, sticker.PosY, sticker.Radius, sticker.Angle);
    }, "flag") { IsCostly = true };

    /// <summary>Copies the moderator's changes to <see cref="Flag"/>.</summary>
    public void Apply()
    {
        Flag.moderated = moderatedToggle.IsOn;
        Flag.level = Level;
    }
}
