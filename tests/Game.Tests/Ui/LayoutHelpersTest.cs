using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Tests;

public class LayoutHelpersTest
{
    private HeadlessStage stage = null!;
    private RectTransform canvas = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new(2000, 1000);
        canvas = Canvas.Create().Rect;
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    [TestCase(0, 2000, true, 0, 1)]
    [TestCase(90, 1910, true, 0.035f, 0.965f, Description = "a notch of 90 pixels on the left, of which pages may cover 20")]
    [TestCase(0, 1910, true, 0.035f, 0.965f)]
    [TestCase(90, 1910, false, 0, 1)]
    public void PagesKeepClearOfANotch(float left, float width, bool conformsToSafeArea, float expectedMin, float expectedMax)
    {
        var page = new SceneObject("Page", canvas).Add(new SafeArea { ConformX = conformsToSafeArea });
        stage.Stage.Screen.Resize(2000, 1000, safeArea: new(left, 0, width, 1000));
        stage.Frames(1);
        Assert.That((page.Object.Rect.AnchorMin.X, page.Object.Rect.AnchorMax.X), Is.EqualTo((expectedMin, expectedMax)).Within(0.0001f));
    }

    [TestCase(1920, 1080, 1080, 0)]
    [TestCase(2340, 1080, 1080, 420)]
    [TestCase(2048, 1536, 1313.3f, -168.9f)]
    [TestCase(700, 1400, 2000, -920)]
    public void TheCanvasSizeDependsOnTheWindow(int width, int height, float expectedHeight, float expectedExtraWidth)
    {
        stage.Stage.Screen.Resize(width, height);
        Assert.That((UIManager.ReferenceHeight, UIManager.GetExtraWidth()), Is.EqualTo((expectedHeight, expectedExtraWidth)).Within(0.1f));
    }

    [Test]
    public void RemovingAGrayoutRestoresTheColours()
    {
        var card = new SceneObject("Card", canvas).Add<Image>();
        var text = new SceneObject("Text", card.Rect).Add<Label>(static l => l.Color = new(1, 0.5f, 0, 0.5f));
        var mark = new SceneObject("Mark", card.Rect) { Tag = UIGrayout.IgnoreTag }.Add<Image>();
        var grayout = card.Object.Add<UIGrayout>();
        grayout.SetGrayout(0);
        const float grey = 0.299f + 0.587f / 2;
        Assert.That((card.Grey, mark.Grey, text.Color), Is.EqualTo((1f, 0f, new SKColorF(grey, grey, grey, 1))));
        grayout.SetGrayout(1);
        Assert.That((card.Grey, text.Color), Is.EqualTo((0f, new SKColorF(1, 0.5f, 0, 0.5f))));
    }

    [Test]
    public void ChangingThePivotDoesNotMoveTheRectangle()
    {
        var rect = new SceneObject("Card", canvas).Rect;
        (rect.SizeDelta, rect.LocalScale, rect.LocalAngle) = (new(300, 80), new(2, 0.5f, 1), 30);
        Span<Vector3> before = stackalloc Vector3[4], after = stackalloc Vector3[4];
        rect.GetWorldCorners(before);
        rect.SetPivotKeepPosition(new(1, 0.2f));
        rect.GetWorldCorners(after);
        for (int i = 0; i < 4; i++) Assert.That(Vector3.Distance(before[i], after[i]), Is.LessThan(0.0001f));
    }

    [Test]
    public void OnlyVisibleItemsOfALongListAreActive()
    {
        var frame = new SceneObject("Frame", canvas).Rect;
        frame.SizeDelta = new(400, 450);
        var list = ScrollView.Create(frame);
        list.Content.Object.Add(new VerticalLayout());
        list.Content.Object.Add(new SizeFitter { FitsHeight = true });
        for (int i = 0; i < 300; i++) new SceneObject($"{i}", list.Content).Rect.SizeDelta = new(100, 100);
        list.Object.Add(new DynamicActivateScrollMask { ScrollRect = list }).Init();
        stage.Frames(4);
        Assert.That(GetActiveItems(), Is.EqualTo(["0", "1", "2", "3", "4"]), "the last item is partly visible");

        list.VerticalNormalizedPosition = 0;
        stage.Frames(2);
        Assert.That(GetActiveItems(), Is.EqualTo(["295", "296", "297", "298", "299"]));

        string[] GetActiveItems() => [.. list.Content.Children.Where(static c => c.Object.IsActive).Select(static c => c.Object.Name)];
    }
}
