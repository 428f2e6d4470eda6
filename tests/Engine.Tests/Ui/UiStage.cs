using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine.Tests;

/// <summary>
/// A headless stage with a canvas and simulated mouse and keyboard input. Positions are in pixels from the bottom left corner.
/// </summary>
internal sealed class UiStage : IDisposable
{
    private readonly HeadlessStage headless;

    public UiStage(int width = 1920, int height = 1080)
    {
        headless = new HeadlessStage(width, height);
        Canvas = Canvas.Create();
    }

    public Canvas Canvas { get; }

    public Stage Stage => headless.Stage;

    public HeadlessStage Time => headless;

    public static EventSystem Events => EventSystem.Current;

    /// <summary>Creates a rectangle centred on (x, y), measured from the parent's bottom left corner.</summary>
    public RectTransform AddBox(string name, float x, float y, float width, float height, RectTransform? parent = null)
    {
        var rect = new SceneObject(name, parent ?? Canvas.Rect).Rect.Anchor(0, 0);
        (rect.AnchoredPosition, rect.SizeDelta) = (new(x, y), new(width, height));
        return rect;
    }

    public Button AddButton(string name, float x, float y, RectTransform? parent = null, float width = 200, float height = 100)
    {
        var rect = AddBox(name, x, y, width, height, parent);
        rect.Object.Add<Image>();
        return rect.Object.Add<Button>();
    }

    public void Move(float x, float y) => headless.Frame(1 / 60.0, new InputEvent.PointerMoved(new(x, y)));

    public void Press(float x, float y, int button = 0) => headless.Frame(1 / 60.0, new InputEvent.MouseButton(button, true, new(x, y)));

    public void Release(float x, float y, int button = 0) => headless.Frame(1 / 60.0, new InputEvent.MouseButton(button, false, new(x, y)));

    public void Click(float x, float y)
    {
        Press(x, y);
        Release(x, y);
    }

    public void Drag(Vector2 from, Vector2 to, int steps = 10, bool release = true)
    {
        Press(from.X, from.Y);
        for (int i = 1; i <= steps; i++)
        {
            var position = Vector2.Lerp(from, to, i / (float)steps);
            Move(position.X, position.Y);
        }
        if (release) Release(to.X, to.Y);
    }

    public void Type(string text) => headless.Frame(1 / 60.0, new InputEvent.Text(text));

    /// <summary>Presses several keys at the same time and releases them in the next frame.</summary>
    public void PressKeys(params KeyCode[] keys)
    {
        headless.Frame(1 / 60.0, [.. keys.Select(k => new InputEvent.Key(k, true))]);
        headless.Frame(1 / 60.0, [.. keys.Reverse().Select(k => new InputEvent.Key(k, false))]);
    }

    /// <summary>Draws a frame and returns it as a bitmap.</summary>
    public SKBitmap Draw()
    {
        var picture = new SKBitmap(Stage.Screen.Width, Stage.Screen.Height);
        using var surface = SKSurface.Create(picture.Info, picture.GetPixels(), picture.RowBytes);
        Stage.Draw(surface);
        return picture;
    }

    public void Dispose() => headless.Dispose();
}
