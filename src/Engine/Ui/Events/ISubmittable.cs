namespace Kelthorn.Engine;

public interface ISubmittable
{
    /// <summary>Called when the player activates this object with the confirm key or a gamepad button.</summary>
    void OnSubmit();
}
