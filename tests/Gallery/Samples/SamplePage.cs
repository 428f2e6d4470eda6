using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Gallery.Samples;

/// <summary>Sample page that lets the player choose a hat. Copy it to create a new page.</summary>
internal sealed class SamplePage : UiScreen
{
    public const string PageName = "SampleScreen";

    /// <summary>Height of the archer's head, in canvas units.</summary>
    private const float HeadHeight = 140;

    /// <summary>Position of the archer's feet in canvas units, on top of the tree stump in the background image.</summary>
    private static readonly SKPoint feetPosition = new(730, 908);

    private static readonly string[] hats = ["HatWizard", "HatKingCrown", "HatRomanHelmetSilver", "OverheadHorns"];

    private readonly Parts parts;
    private Wispling archer = null!;

    /// <summary>Index of the selected hat in <see cref="hats"/>.</summary>
    private int hatIndex;

    private SamplePage(Parts parts)
    {
        this.parts = parts;
        parts.Picture.Drawer = DrawArcher;
        parts.Previous.Clicked += () => SelectHat(hatIndex - 1);
        parts.Next.Clicked += () => SelectHat(hatIndex + 1);
        parts.Take.Clicked += () => UiController.Open(SamplePopup.PageName);
        SelectHat(0);
    }

    public override string ScreenName => PageName;

    public static void Build(PageMaker make, UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        var picture = new SceneObject("Archer", page).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Object.Add<PaperFrame>();
        make.TopBar(page, "lbl_wardrobe");

        var previous = make.Button(picture.Rect, icon: Icon.Back);
        previous.Rect.Place(feetPosition.X - 440, 560, 100, 100);
        var next = make.Button(picture.Rect, icon: Icon.Next);
        next.Rect.Place(feetPosition.X + 340, 560, 100, 100);

        var take = make.Button(page, "lbl_take", gold: true, size: 66);
        take.Rect.Pivot = new(1, 0);
        take.Rect.Anchor(1, 0).AnchoredPosition = new(-Style.SideMargin, Style.TopMargin + Style.StripHeight);
        take.Rect.SizeDelta = new(432, 132);
        page.Object.Add(new SamplePage(new(picture, previous, next, take)));
    }

    public override void OnOpen()
    {
        base.OnOpen();
        UIBackground.I.SetBackground(BackgroundKind.Garage);
    }

    protected override void OnFrame() => archer.Step(Time.Delta, wind: 0.4f);

    /// <summary>Selects a hat and shows the archer with it.</summary>
    /// <param name="index">Index of the hat. An index beyond either end wraps around.</param>
    private void SelectHat(int index)
    {
        hatIndex = (index + hats.Length) % hats.Length;
        archer = new(Team.You, Outfit.Of(hats[hatIndex]));
        archer.Motion.Play("show");
    }

    private void DrawArcher(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Swamp);
        archer.Draw(paper, feetPosition, HeadHeight);
    }

    /// <summary>The controls that the page uses after it has been built.</summary>
    private sealed record Parts(Sketch Picture, Button Previous, Button Next, Button Take);
}
