namespace Kelthorn.Ui;

public static class PropertySetUtility
{
    /// <summary>Sets a field. Returns whether its value has changed.</summary>
    public static bool Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return false;
        field = value;
        return true;
    }
}
