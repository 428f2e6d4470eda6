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
/// Animates images that fly across the screen, such as coins flying to the coin counter. All positions are in canvas world space. When a
/// page or popup opens or a transition starts, all flights are cancelled without calling their callbacks.
/// </summary>
public sealed class UIPooldObjects : SingleUIScript<UIPooldObjects>
{
    /// <summary>Sorting order of the images: in front of tooltips, but behind the transition screen.</summary>
    private const int Order = 48;

    // Numbers of images and labels that are created in advance
    private const int ResourcePoolSize = 40;
    private const int ChestPoolSize = 5;
    private const int LabelCount = 3;

    // Width and height of the images, in canvas units
    private const float ResourceSize = 56;
    private const float ChestSize = 160;

    /// <summary>Delay between one image of a burst appearing and the next, in seconds.</summary>
    private const float LaunchInterval = 0.08f;

    /// <summary>Time that each image of a burst takes to appear and move outwards, in seconds.</summary>
    private const float BurstSeconds = 0.1f;

    /// <summary>Pause before an image of a burst flies to its target, in seconds.</summary>
    private const float HangSeconds = 0.2f;

    /// <summary>Pause after an image of a burst has landed, in seconds.</summary>
    private const float LandSeconds = 0.05f;

    /// <summary>Time that each image of a burst takes to shrink after landing, in seconds.</summary>
    private const float VanishSeconds = 0.3f;

    /// <summary>Time that an amount label, such as "+ 50", takes to appear, in seconds.</summary>
    private const float RiseSeconds = 1;

    /// <summary>Time that an amount label stays still for players to read, in seconds.</summary>
    private const float ReadSeconds = 0.7f;

    /// <summary>Time that an amount label takes to disappear, in seconds.</summary>
    private const float LeaveSeconds = 0.3f;

    /// <summary>Distance that an amount label rises while appearing, in canvas units.</summary>
    private const float RiseDistance = 30;

    /// <summary>Distance that an amount label rises while disappearing, in canvas units.</summary>
    private const float LeaveDistance = 200;

    /// <summary>Minimum interval between two amount labels in the same place, in seconds.</summary>
    public const float AmountSeconds = RiseSeconds + ReadSeconds;

    private readonly List<UIImagePooled> activeImages = [];
    private readonly List<Label> labels = [];
    private ObjectPool<UIImagePooled> resourcePool = null!;
    private ObjectPool<UIImagePooled> chestPool = null!;

    /// <summary>
    /// Raised after all flights have been cancelled because a page or popup has opened or a transition has started. Listeners should show
    /// their final values immediately and drop any flights that they have planned.
    /// </summary>
    public static event Action? FlightsCancelled;

    /// <summary>Whether any image is flying.</summary>
    public bool IsBusy => activeImages.Exists(static image => image.IsInUse);

    public static void Create()
    {
        var canvas = Canvas.Create(nameof(UIPooldObjects), order: Order);
        canvas.Object.MakePersistent();
        canvas.Object.Add<UIPooldObjects>();
    }

    /// <summary>Returns a small pooled image for a coin or another resource.</summary>
    public UIImagePooled GetResource() => TakeFromPool(resourcePool);

    /// <summary>Returns a large pooled image for a chest. It is drawn behind all other flying images.</summary>
    public UIImagePooled GetChest()
    {
        var chest = TakeFromPool(chestPool);
        chest.Transform.SendToBack();
        return chest;
    }

    /// <summary>Cancels all flights without calling their callbacks.</summary>
    public void ReturnAll()
    {
        StopAllRoutines();
        foreach (var image in activeImages.ToArray()) image.Return();
        activeImages.Clear();
        foreach (var label in labels) label.Object.SetActive(false);
    }

    /// <summary>
    /// Flies an image to a fixed position, along a random curve. The image grows as it departs, and returns to its pool after landing.
    /// </summary>
    /// <param name="image">Image from <see cref="GetResource"/> or <see cref="GetChest"/>.</param>
    /// <param name="from">Start position.</param>
    /// <param name="to">Target of the flight.</param>
    /// <param name="duration">Duration of the flight, in seconds.</param>
    /// <param name="onEnd">Called when the image has landed, unless the flight was cancelled.</param>
    public void FlyImage(UIImagePooled image, Vector3 from, Vector3 to, float duration, Action? onEnd = null) => Fly(image, from, () => to, duration, onEnd);

    /// <summary>
    /// Flies an image to an element, and follows the element if it moves. The image still lands if the element is destroyed.
    /// </summary>
    /// <inheritdoc cref="FlyImage(UIImagePooled, Vector3, Vector3, float, Action?)"/>
    public void FlyImage(UIImagePooled image, Vector3 from, Transform to, float duration, Action? onEnd = null) =>
        Fly(image, from, () => GetTargetPosition(to, image.Transform), duration, onEnd);

    /// <summary>Shows several images that burst out of a position and then fly to an element, one after another.</summary>
    /// <param name="sprite">Sprite for each image.</param>
    /// <param name="count">Number of images.</param>
    /// <param name="amount">Amount gained, shown in a label above the start position. Pass 0 for no label.</param>
    /// <param name="from">Start position.</param>
    /// <param name="to">Element to fly to.</param>
    /// <param name="duration">Duration of each image's flight, in seconds.</param>
    /// <param name="size">Size of each image in canvas units, or zero for the default size.</param>
    public void FlyResources(Sprite? sprite, int count, int amount, Vector3 from, Transform to, float duration, Vector2 size = default)
    {
        if (amount != 0 && labels.Find(static label => !label.Object.ActiveSelf) is { } label)
            StartRoutine(ShowAddedAmount(label, from, amount));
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
                yield return Wait.Seconds(LaunchInterval);
            }
        }
    }

    protected override void Construct()
    {
        resourcePool = MakePool("Resource", ResourceSize, ResourcePoolSize);
        chestPool = MakePool("Chest", ChestSize, ChestPoolSize);
        for (int i = 0; i < LabelCount; i++) labels.Add(MakeLabel());
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
        Listen(() => OverlayPopupController.PopupShown += OnPopupShown, () => OverlayPopupController.PopupShown -= OnPopupShown);
        Listen(() => UITransitionEffect.TransitionStarted += CancelFlights, () => UITransitionEffect.TransitionStarted -= CancelFlights);
    }

    protected override void Dispose() { }

    /// <summary>Returns the centre of the target, or the image's own position if the target has been destroyed.</summary>
    private static Vector3 GetTargetPosition(Transform target, Transform flyingImage) => target.Object.IsAlive() ? GetCentre(target) : flyingImage.Position;

    private static Vector3 GetCentre(Transform element) => element is RectTransform rect ? rect.ToWorld(new(rect.Rect.Center, 0)) : element.Position;

    /// <summary>Returns a random Bézier control point for a flight. One third of the curves bend upwards, the others downwards.</summary>
    private static Vector3 RandomControlPoint(Vector3 from, Vector3 to)
    {
        const float minArcHeight = 5;
        float progress = Rnd.Random(0.1f, 0.9f);
        float direction = Rnd.Random(0, 3) == 0 ? 1 : -1;
        float arcHeight = MathF.Max(MathF.Abs(from.Y - to.Y), minArcHeight) * Rnd.Random(0.1f, 0.6f);
        return new(float.Lerp(from.X, to.X, progress), MathF.Max(from.Y, to.Y) + direction * arcHeight, 0);
    }

    private static void Fly(UIImagePooled image, Vector3 from, Func<Vector3> to, float duration, Action? onEnd)
    {
        var control = RandomControlPoint(from, to());
        image.StartRoutine(Run());

        IEnumerator Run()
        {
            yield return Animate(duration, progress =>
            {
                image.Image.Alpha = MathF.Min(1, progress * 5);
                image.Transform.LocalScale = new(new Vector2(Ease.Out(MathF.Min(1, progress * 3))), 1);
                image.Transform.Position = MathUtils.GetBezierPoint3D(from, control, to(), progress);
            });
            onEnd?.Invoke();
            image.Return();
        }
    }

    /// <summary>Moves an image outwards, pauses, and then flies to the target.</summary>
    private static IEnumerator BurstAndFly(UIImagePooled image, Vector3 from, Transform to, float degrees, float duration)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        var start = from + new Vector3(cos, sin, 0);
        var imageTransform = image.Transform;
        imageTransform.LocalScale = Vector3.One;

        yield return Animate(BurstSeconds, progress =>
        {
            image.Image.Alpha = progress;
            imageTransform.Position = Vector3.Lerp(from, start, Ease.Out(progress));
        });
        yield return Wait.Seconds(HangSeconds);

        yield return Animate(
            duration,
            progress => imageTransform.Position = Vector3.Lerp(start, GetTargetPosition(to, imageTransform), Ease.InOutSine(progress)));
        yield return Wait.Seconds(LandSeconds);

        yield return Animate(VanishSeconds, progress =>
        {
            image.Image.Alpha = 1 - MathF.Min(1, progress * 3);
            imageTransform.LocalScale = new(new Vector2(1 - progress), 1);
        });
        image.Return();
    }

    private static IEnumerator ShowAddedAmount(Label label, Vector3 from, int amount)
    {
        var rect = label.Rect;
        label.Text = $"+ {NumberFormatHelper.Format(amount)}";
        label.Object.SetActive(true);
        rect.Position = from;
        var start = rect.AnchoredPosition;

        yield return Animate(RiseSeconds, progress =>
        {
            label.Alpha = MathF.Min(1, progress * 5);
            rect.AnchoredPosition = start + new Vector2(0, RiseDistance * progress);
        });
        yield return Wait.Seconds(ReadSeconds);

        yield return Animate(LeaveSeconds, progress =>
        {
            label.Alpha = 1 - progress;
            rect.AnchoredPosition = start + new Vector2(0, RiseDistance + LeaveDistance * Ease.In(progress));
        });
        label.Object.SetActive(false);
    }

    /// <summary>Calls an action every frame with the progress of an animation, from 0 to exactly 1.</summary>
    private static IEnumerator Animate(float seconds, Action<float> update)
    {
        for (float elapsed = 0; elapsed < seconds; elapsed += Time.Delta)
        {
            update(elapsed / seconds);
            yield return null;
        }
        update(1);
    }

    private void OnPageOpened(UiPageInfo _) => CancelFlights();

    private void OnPopupShown(OverlayPopupType _) => CancelFlights();

    private void CancelFlights()
    {
        ReturnAll();
        FlightsCancelled.Raise();
    }

    private UIImagePooled TakeFromPool(ObjectPool<UIImagePooled> pool)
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
            var imageObject = new SceneObject(name, Transform);
            imageObject.Rect.SizeDelta = new(size);
            imageObject.Add(new Image { IsPointerTarget = false });
            return imageObject.Add(new UIImagePooled(pool, new(size)));
        });
        pool.Precreate(count);
        return pool;
    }

    private Label MakeLabel()
    {
        var label = new PaperControls(PaperWorld.Camp).Text(Object.Rect, "", 40, PaperWorld.Camp.Tone(0), align: SKTextAlign.Center);
        label.Style = label.Style with { OutlineWidth = 6, OutlineColor = PaperWorld.Camp.Ink };
        label.Wraps = false;
        label.Rect.SizeDelta = new(300, 60);
        label.Object.SetActive(false);
        return label;
    }
}
