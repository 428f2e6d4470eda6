using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelthorn.Engine;

/// <summary>
/// Parses JSON files that may have been edited by hand. Errors are reported immediately rather than when a value is first used.
/// </summary>
public static class FlatJson
{
    private static readonly JsonDocumentOptions options = new()
    {
        AllowDuplicateProperties = false,
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    /// <summary>Parses a JSON object, which may contain comments and trailing commas.</summary>
    /// <exception cref="JsonException">
    /// The data isn't a valid JSON object, or it contains a duplicate property or an invalid string.
    /// </exception>
    public static JsonObject Read(byte[] json)
    {
        try
        {
            var values = JsonNode.Parse(json, documentOptions: options) as JsonObject ?? throw new JsonException("A JSON object was expected.");
            // Parsing doesn't decode the strings yet. Decode them here, because a string with half a surrogate pair throws an exception.
            _ = values.ToJsonString();
            return values;
        }
        catch (InvalidOperationException error) { throw new JsonException(error.Message, error); }
    }
}
