using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Pool;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Ui;

/// <summary>
/// Lets pictures fly over all pages: coins into a purse, a chest into its place. Places are those of transforms in the world of canvases. What still flies when a page
/// or a popup opens or the screen is covered vanishes without calling back.
/// </summary>
public sealed class UIPooldObjects : SingleUIScript<UIPooldObjects>
{
    /// <summary>Above tooltips, below the screen that covers changes of scene.</summary>
    private const int Order = 48;

    private const int Resources = 40, Chests = 5, Labels = 3;
    private const float ResourceSize = 56, ChestSize = 160;

    /// <summary>Seconds of a heap that bursts and then flies one by one.</summary>
    private const float LaunchStep = 0.08f, BurstSeconds = 0.1f, HangSeconds = 0.2f, LandSeconds = 0.05f, VanishSeconds = 0.3f;

    /// <summary>How the amount rises: seconds and units.</summary>
    private const float RiseSeconds = 1, ReadSeconds = 0.7f, LeaveSeconds = 0.3f, Rise = 30, Leave = 200;

    /// <summary>Until an amount that rises has been read and another one can follow it.</summary>
    public const float AmountSeconds = RiseSeconds + ReadSeconds;

    private readonly List<UIImagePooled> activeImages = [];
    private readonly List<Label> labels = [];
    private ObjectPool<UIImagePooled> resourcePool = null!, chestPool = null!;

    /// <summary>Something has come over all that flew. Who counts along shows at once what there is, and who wanted to let more fly doesn't.</summary>
    public static event Action? Covered;

    /// <summary>Something still flies.</summary>
    public bool IsBusy => activeImages.Exists(static image => image.IsInUse);

    public static void Create()
    {
        var canvas = Canvas.Create(nameof(UIPooldObjects), order: Order);
        canvas.Object.Keep();
        canvas.Object.Add<UIPooldObjects>();
    }

    public UIImagePooled GetResource() => Take(resourcePool);

    /// <summary>Larger, and behind all others.</summary>
    public UIImagePooled GetChest()
    {
        var chest = Take(chestPool);
        chest.Transform.SendToBack();
        return chest;
    }

    /// <summary>Nothing flies any more.</summary>
    public void ReturnAll()
    {
        StopAllRoutines();
        foreach (var image in activeImages.ToArray()) image.Return();
        activeImages.Clear();
        foreach (var label in labels) label.Object.SetActive(false);
    }

    /// <summary>Along a curve of its own, growing out of nothing. It goes back by itself.</summary>
    /// <param name="onEnd">It has landed.</param>
    public void FlyImage(UIImagePooled image, Vector3 from, Vector3 to, float duration, Action? onEnd = null) => Fly(image, from, () => to, duration, onEnd);

    /// <summary>Lets an image fly to a place that may move meanwhile.</summary>
    /// <inheritdoc cref="FlyImage(UIImagePooled, Vector3, Vector3, float, Action?)"/>
    public void FlyImage(UIImagePooled image, Vector3 from, Transform to, float duration, Action? onEnd = null) =>
        Fly(image, from, () => PlaceOf(to, image.Transform), duration, onEnd);

    /// <summary>A heap bursts, and its pieces fly one after another. The amount rises over it, unless it is 0.</summary>
    /// <param name="duration">Of each flight.</param>
    /// <param name="size">Zero for the usual one.</param>
    public void FlyResources(Sprite? sprite, int count, int amount, Vector3 from, Transform to, float duration, Vector2 size = default)
    {
        if (amount != 0 && labels.Find(static label => !label.Object.ActiveSelf) is { } label) StartRoutine(ShowAddedAmount(label, from, amount));
        StartRoutine(Launch());

        IEnumerator Launch()
        {
            float step = 360f / Math.Max(1, count);
            float[] angles = [.. Enumerable.Range(0, count).Select(i => step * i + Rnd.Random(-step, step) / 2)];
            angles.Shuffle();
            foreach (float angle in angles)
            {
                var image = GetResource();
                image.Transform.SendToBack();
                image.Setup(sprite, size);
                image.StartRoutine(BurstAndFly(image, from, to, angle, duration));
                yield return Wait.Seconds(LaunchStep);
            }
        }
    }

    protected override void Construct()
    {
        resourcePool = MakePool("Resource", ResourceSize, Resources);
        chestPool = MakePool("Chest", ChestSize, Chests);
        for (int i = 0; i < Labels; i++) labels.Add(MakeLabel());
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
        Listen(() => OverlayPopupController.PopupShown += OnPopupShown, () => OverlayPopupController.PopupShown -= OnPopupShown);
        Listen(() => UITransitionEffect.TransitionStarted += End, () => UITransitionEffect.TransitionStarted -= End);
    }

    protected override void Dispose() { }

    /// <summary>If the goal has gone with its page, the flight ends where it is.</summary>
    private static Vector3 PlaceOf(Transform goal, Transform flying) => goal.Object.IsAlive() ? Middle(goal) : flying.Position;

    private static Vector3 Middle(Transform of) => of is RectTransform rect ? rect.ToWorld(new(rect.Rect.Center, 0)) : of.Position;

    /// <summary>Bows upwards one time in three, downwards otherwise.</summary>
    private static Vector3 RandomControlPoint(Vector3 from, Vector3 to)
    {
        const float minArcHeight = 5;
        float way = Rnd.Random(0.1f, 0.9f), side = Rnd.Random(0, 3) == 0 ? 1 : -1;
        float bow = MathF.Max(MathF.Abs(from.Y - to.Y), minArcHeight) * Rnd.Random(0.1f, 0.6f);
        return new(float.Lerp(from.X, to.X, way), MathF.Max(from.Y, to.Y) + side * bow, 0);
    }

    private static void Fly(UIImagePooled image, Vector3 from, Func<Vector3> to, float duration, Action? onEnd)
    {
        var control = RandomControlPoint(from, to());
        image.StartRoutine(Run());

        IEnumerator Run()
        {
            yield return Over(duration, way =>
            {
                image.Image.Alpha = MathF.Min(1, way * 5);
                image.Transform.LocalScale = new(new Vector2(Ease.Out(MathF.Min(1, way * 3))), 1);
                image.Transform.Position = MathUtils.GetBezierPoint3D(from, control, to(), way);
            });
            onEnd?.Invoke();
            image.Return();
        }
    }

    private static IEnumerator BurstAndFly(UIImagePooled image, Vector3 from, Transform to, float degrees, float duration)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        var start = from + new Vector3(cos, sin, 0);
        var place = image.Transform;
        place.LocalScale = Vector3.One;
        yield return Over(BurstSeconds, way => (image.Image.Alpha, place.Position) = (way, Vector3.Lerp(from, start, Ease.Out(way))));
        yield return Wait.Seconds(HangSeconds);
        yield return Over(duration, way => place.Position = Vector3.Lerp(start, PlaceOf(to, place), Ease.InOutSine(way)));
        yield return Wait.Seconds(LandSeconds);
        yield return Over(VanishSeconds, way => (image.Image.Alpha, place.LocalScale) = (1 - MathF.Min(1, way * 3), new(new Vector2(1 - way), 1)));
        image.Return();
    }

    private static IEnumerator ShowAddedAmount(Label label, Vector3 from, int amount)
    {
        var rect = label.Rect;
        label.Text = $"+ {NumberFormatHelper.Format(amount)}";
        label.Object.SetActive(true);
        rect.Position = from;
        var start = rect.AnchoredPosition;
        yield return Over(RiseSeconds, way => (label.Alpha, rect.AnchoredPosition) = (MathF.Min(1, way * 5), start + new Vector2(0, Rise * way)));
        yield return Wait.Seconds(ReadSeconds);
        yield return Over(LeaveSeconds, way => (label.Alpha, rect.AnchoredPosition) = (1 - way, start + new Vector2(0, Rise + Leave * Ease.In(way))));
        label.Object.SetActive(false);
    }

    /// <summary>Game time; the last step is the whole way.</summary>
    private static IEnumerator Over(float seconds, Action<float> show)
    {
        for (float passed = 0; passed < seconds; passed += Time.Delta)
        {
            show(passed / seconds);
            yield return null;
        }
        show(1);
    }

    private void OnPageOpened(UiPageInfo _) => End();

    private void OnPopupShown(OverlayPopupType _) => End();

    private void End()
    {
        ReturnAll();
        Covered.Raise();
    }

    private UIImagePooled Take(ObjectPool<UIImagePooled> pool)
    {
        activeImages.RemoveAll(static image => !image.IsInUse);
        var image = pool.Get();
        activeImages.Add(image);
        return image;
    }

    private ObjectPool<UIImagePooled> MakePool(string name, float size, int count)
    {
        ObjectPool<UIImagePooled> pool = null!;
        pool = new(() =>
        {
            var place = new SceneObject(name, Transform);
            place.Rect.SizeDelta = new(size);
            place.Add(new Image { IsTarget = false });
            return place.Add(new UIImagePooled(pool, new(size)));
        });
        pool.Precreate(count);
        return pool;
    }

    private Label MakeLabel()
    {
        var label = new PaperControls(PaperWorld.Camp).Text(Object.Rect, "", 40, PaperWorld.Camp.Tone(0), align: SKTextAlign.Center);
        label.Style = label.Style with { Outline = 6, OutlineColor = PaperWorld.Camp.Ink };
        label.Wraps = false;
        label.Rect.SizeDelta = new(300, 60);
        label.Object.SetActive(false);
        return label;
    }
}
