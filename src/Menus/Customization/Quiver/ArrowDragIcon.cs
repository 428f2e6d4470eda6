using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>Arrow card that follows the pointer while the player drags an arrow.</summary>
internal sealed class ArrowDragIcon : DragIcon
{
    private readonly ArrowFace face;

    private ArrowDragIcon(RectTransform page, SceneObject icon, ArrowFace face) : base(page, icon) => this.face = face;

    public ArrowheadType Arrow => face.Arrow;

    public static ArrowDragIcon Build(PageMaker make, RectTransform page)
    {
        var icon = new SceneObject("Carried", page);
        return icon.Add(new ArrowDragIcon(page, icon, ArrowFace.Build(make, icon.Rect, isCarried: true)));
    }

    public void Show(ArrowheadType arrow, Vector2 pixels)
    {
        face.Show(arrow);
        Appear(pixels);
    }
}
