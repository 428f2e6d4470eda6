using System.Numerics;
using Jitter2.Dynamics;

namespace Kelthorn.Engine;

/// <summary>
/// Collects the new contacts and trigger overlaps of a physics step. Components are notified after the step, when they can safely change
/// anything.
/// </summary>
internal sealed class Touches(Physics physics)
{
    private readonly List<Contact> begun = [];

    /// <summary>Pairs of overlapping colliders of which at least one is a trigger.</summary>
    private List<(Collider Older, Collider Younger)> inside = [];
    private List<(Collider Older, Collider Younger)> insideBefore = [];

    /// <summary>Records a new contact. Both bodies report it, so the second report is ignored.</summary>
    public void Begin(Arbiter arbiter)
    {
        var (own, other) = Pair(arbiter);
        if (own.CreationNumber > other.CreationNumber) (own, other) = (other, own);
        foreach (var known in begun)
            if (known.Own == own && known.Other == other) return;

        var (a, b) = (arbiter.Body1, arbiter.Body2);
        ref var first = ref arbiter.Handle.Data.Contact0;
        var point = a.Position + first.RelativePosition1;
        var speed = b.Velocity + b.AngularVelocity % (point - b.Position) - a.Velocity - a.AngularVelocity % (point - a.Position);  // % is the cross product
        var normal = -new Vector2(first.Normal.X, first.Normal.Y);

        var contact = new Contact(ColliderIn(a, arbiter), ColliderIn(b, arbiter), new(point.X, point.Y), normal, new(speed.X, speed.Y));
        begun.Add(contact.Own == own ? contact : contact.FromOtherSide());
    }

    /// <summary>Returns the two colliders of a contact.</summary>
    public (Collider, Collider) Pair(Arbiter arbiter) => (ColliderIn(arbiter.Body1, arbiter), ColliderIn(arbiter.Body2, arbiter));

    /// <summary>Updates the trigger overlaps and notifies components of everything that has changed in this step.</summary>
    public void Tell(List<Collider> colliders, Casts casts)
    {
        FindTriggers(colliders, casts);

        var contacts = begun.ToArray();
        begun.Clear();
        Array.Sort(contacts, static (a, b) => (a.Own.CreationNumber, a.Other.CreationNumber).CompareTo((b.Own.CreationNumber, b.Other.CreationNumber)));
        foreach (var contact in contacts)
        {
            Tell(contact, static (component, contact) => component.OnContact(contact));
            Tell(contact.FromOtherSide(), static (component, contact) => component.OnContact(contact));
        }

        if (inside.Count + insideBefore.Count == 0) return;
        foreach (var pair in insideBefore.Except(inside).ToArray())
            TellBoth(pair, static (component, it) => component.OnTriggerLeft(it.Own, it.Other));
        foreach (var pair in inside.Except(insideBefore).ToArray())
            TellBoth(pair, static (component, it) => component.OnTriggerEntered(it.Own, it.Other));
    }

    /// <summary>
    /// Finds all overlaps with triggers. Searches only around colliders that belong to a body, so static colliders cost nothing.
    /// </summary>
    private void FindTriggers(List<Collider> colliders, Casts casts)
    {
        (inside, insideBefore) = (insideBefore, inside);
        inside.Clear();
        if (!colliders.Exists(static collider => collider.IsTrigger)) return;

        foreach (var own in colliders)
        {
            if (own.SeenBody is null || own.InWorld?.RigidBody is not { } rigid) continue;
            foreach (var other in casts.Overlaps(own.InWorld, PlanePose.Of(rigid.Position, rigid.Orientation), physics.MaskOf(own.Object.Layer)))
            {
                if ((!own.IsTrigger && !other.IsTrigger) || other.SeenBody == own.SeenBody) continue;
                var pair = own.CreationNumber < other.CreationNumber ? (own, other) : (other, own);
                if (other.SeenBody is null || !inside.Contains(pair)) inside.Add(pair);
            }
        }
        inside.Sort(static (a, b) => (a.Older.CreationNumber, a.Younger.CreationNumber).CompareTo((b.Older.CreationNumber, b.Younger.CreationNumber)));
    }

    private static void TellBoth((Collider A, Collider B) pair, Action<Component, Contact> call)
    {
        Tell(new(pair.A, pair.B, default, default, default), call);
        Tell(new(pair.B, pair.A, default, default, default), call);
    }

    /// <summary>Notifies all components on the collider's object and on the object of its body.</summary>
    private static void Tell(in Contact contact, Action<Component, Contact> call)
    {
        var own = contact.Own;
        if (own.IsDestroyed) return;
        var body = own.SeenBody?.Object;
        Tell(own.Object, contact, call);
        if (body is not null && body != own.Object) Tell(body, contact, call);
    }

    private static void Tell(SceneObject to, in Contact contact, Action<Component, Contact> call)
    {
        foreach (var component in to.Components.ToArray())
        {
            if (!component.IsRunning) continue;
            try { call(component, contact); }
            catch (Exception error) { Log.Exception(error, component); }
        }
    }

    /// <summary>Returns the collider of a body that is involved in a contact.</summary>
    private static Collider ColliderIn(RigidBody body, Arbiter arbiter)
    {
        if (body.Tag is Collider only) return only;
        var key = arbiter.Handle.Data.Key;
        return ((Body)body.Tag!).PartOf(key.Key1, key.Key2);
    }
}
