using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Pool;
using Tamsel.UI;
using Ease = Kelthorn.Engine.Ease;

namespace Kelthorn.Ui;

/// <summary>
/// Lets coins and their kin fly from where they were won to where they are counted. Places are those of the world: <c>rect.Position</c>. A page that opens ends
/// all flights.
/// </summary>
public sealed class UIPooldObjects : SingleUIScript<UIPooldObjects>
{
    private const int FirstImages = 40;

    /// <summary>Of a burst, in units of the world and in seconds.</summary>
    private const float BurstWay = 1, BurstTime = 0.1f, HangTime = 0.2f, LandTime = 0.05f, VanishTime = 0.3f, Gap = 0.08f;

    /// <summary>Of the amount that is written over a burst, in canvas units and in seconds.</summary>
    private const float AmountRise = 30, AmountTime = 1.7f, AmountFade = 0.3f, AmountSize = 40;

    private readonly List<UIImagePooled> flying = [];
    private readonly ObjectPool<UIImagePooled> images;
    private readonly Label amount;

    private UIPooldObjects(RectTransform place, Label amount)
    {
        this.amount = amount;
        images = new(() => UIImagePooled.Create(place, Release));
    }

    /// <summary>Flights lie over everything that was built before.</summary>
    public static UIPooldObjects Build(PageMaker make, RectTransform parent)
    {
        var place = new SceneObject(nameof(UIPooldObjects), parent).Rect.Stretch();
        var amount = make.Paper.Text(place, "", AmountSize, make.World.Tone(0), align: SkiaSharp.SKTextAlign.Center);
        amount.Wraps = false;
        amount.Rect.SizeDelta = new(300, 60);
        amount.Object.SetActive(false);
        return place.Object.Add(new UIPooldObjects(place, amount));
    }

    public UIImagePooled GetResource()
    {
        var image = images.Get();
        flying.Add(image);
        return image;
    }

    public void ReturnAll()
    {
        foreach (var image in flying.ToArray())
            if (!image.IsDestroyed) image.Return();
        flying.Clear();
        amount.Object.SetActive(false);
    }

    public void StopAll()
    {
        StopAllRoutines();
        ReturnAll();
    }

    /// <summary>One picture on a curve; it comes out of nothing and is given back when it has landed.</summary>
    /// <param name="onEnd">It has landed.</param>
    public IEnumerator FlyImage(UIImagePooled image, Vector3 from, Vector3 to, float duration, Action? onEnd = null)
    {
        var control = RandomControlPoint(from, to);
        for (float time = 0; time <= duration; time += Time.Delta)
        {
            float way = time / duration, size = Ease.Out(Math.Min(1, way * 3));
            image.Alpha = size;
            image.Transform.LocalScale = new(size, size, 1);
            image.Transform.Position = QuadraticBezier(from, control, to, way);
            yield return null;
        }
        onEnd?.Invoke();
        image.Return();
    }

    /// <summary>A handful of pictures bursts apart and flies to its goal, one after another. Ends when the last has set off.</summary>
    /// <param name="value">Written over them; nothing for 0.</param>
    public IEnumerator FlyResources(Sprite? sprite, int count, int value, Vector3 from, Vector3 to, float duration)
    {
        if (value != 0) StartRoutine(ShowAddedAmount(from, value));
        float step = 360f / count;
        float[] angles = [.. Enumerable.Range(0, count).Select(i => step * i + Rnd.Random(step) / 2)];
        angles.Shuffle();
        foreach (float angle in angles)
        {
            var image = GetResource();
            image.Transform.SendToBack();
            image.Setup(sprite);
            StartRoutine(BurstAndFly(image, from, to, angle, duration));
            yield return Wait.Seconds(Gap);
        }
    }

    public static Vector3 QuadraticBezier(Vector3 from, Vector3 control, Vector3 to, float way) => Vector3.Lerp(Vector3.Lerp(from, control, way), Vector3.Lerp(control, to, way), way);

    protected override void Construct() => images.Precreate(FirstImages);

    protected override void Dispose() { }

    protected override void OnStarted()
    {
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
        Listen(() => UITransitionEffect.TransitionStarted += StopAll, () => UITransitionEffect.TransitionStarted -= StopAll);
    }

    private void OnPageOpened(UiPageInfo _) => StopAll();

    private void Release(UIImagePooled image)
    {
        flying.Remove(image);
        images.Release(image);
    }

    private static Vector3 RandomControlPoint(Vector3 from, Vector3 to)
    {
        const float least = 5;
        float side = Rnd.Random(0, 3) == 0 ? 1 : -1, bend = MathF.Max(MathF.Abs(from.Y - to.Y), least) * Rnd.Random(0.1f, 0.6f);
        return new(float.Lerp(from.X, to.X, Rnd.Random(0.1f, 0.9f)), MathF.Max(from.Y, to.Y) + side * bend, 0);
    }

    private static IEnumerator BurstAndFly(UIImagePooled image, Vector3 from, Vector3 to, float angle, float duration)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        var start = from + new Vector3(cos, sin, 0) * BurstWay;
        image.Transform.LocalScale = Vector3.One;
        image.Alpha = 1;
        for (float time = 0; time <= BurstTime; time += Time.Delta)
        {
            image.Transform.Position = Vector3.Lerp(from, start, Ease.Out(time / BurstTime));
            yield return null;
        }
        yield return Wait.Seconds(HangTime);
        for (float time = 0; time <= duration; time += Time.Delta)
        {
            image.Transform.Position = Vector3.Lerp(start, to, Ease.InOutSine(time / duration));
            yield return null;
        }
        image.Transform.Position = to;
        yield return Wait.Seconds(LandTime);
        for (float time = 0; time <= VanishTime; time += Time.Delta)
        {
            image.Transform.LocalScale = new(Vector2.One * (1 - time / VanishTime), 1);
            yield return null;
        }
        image.Return();
    }

    private IEnumerator ShowAddedAmount(Vector3 from, int value)
    {
        amount.Text = $"+ {NumberFormatHelper.Format(value)}";
        amount.Transform.Position = from;
        amount.Object.SetActive(true);
        amount.Alpha = 1;
        amount.Rect.MoveTo(amount.Rect.AnchoredPosition + new Vector2(0, AmountRise), AmountTime);
        yield return Wait.Seconds(AmountTime);
        amount.FadeTo(0, AmountFade, onEnd: () => amount.Object.SetActive(false));
    }
}
