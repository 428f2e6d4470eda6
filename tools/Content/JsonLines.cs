using System.Text.Json;

namespace Kelthorn.Tools.Content;

/// <summary>Maps the values in a JSON file to their line numbers. Values are identified by paths such as "$.Levels[3].Icon".</summary>
internal sealed class JsonLines
{
    private readonly Dictionary<string, int> lines = [];

    public JsonLines(ReadOnlySpan<byte> json)
    {
        var reader = new Utf8JsonReader(json, new() { CommentHandling = JsonCommentHandling.Skip });
        int line = 1, offset = 0;
        Stack<(string Path, int Index)> containers = [];
        string path = "$";

        while (reader.Read())
        {
            int start = (int)reader.TokenStartIndex;
            line += json[offset..start].Count((byte)'\n');
            offset = start;

            switch (reader.TokenType)
            {
                case JsonTokenType.PropertyName:
                    path = $"{containers.Peek().Path}.{reader.GetString()}";
                    break;
                case JsonTokenType.EndArray or JsonTokenType.EndObject:
                    containers.Pop();
                    break;
                default:
                    if (containers.TryPeek(out var container) && container.Index >= 0)
                    {
                        path = $"{container.Path}[{container.Index}]";
                        containers.Pop();
                        containers.Push((container.Path, container.Index + 1));
                    }
                    lines.TryAdd(path, line);

                    if (reader.TokenType == JsonTokenType.StartArray) containers.Push((path, 0));
                    if (reader.TokenType == JsonTokenType.StartObject) containers.Push((path, -1));
                    break;
            }
        }
    }

    /// <summary>
    /// Line number of the value at a path, starting at 1. For a missing value, this is the line of the closest enclosing object or array.
    /// </summary>
    public int this[string path]
    {
        get
        {
            if (lines.TryGetValue(path, out int line)) return line;
            int end = path.LastIndexOfAny(['.', '[']);
            return end > 0 ? this[path[..end]] : 1;
        }
    }
}
